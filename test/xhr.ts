/*
 * Turns a Node HTTP exchange into the ready-state steps a browser client listens for. `open` and
 * `setRequestHeader` only store what `send` reads, so they must come first. Response events then
 * fill the public fields before `move` calls the handler.
 */
import http from 'node:http';

/**
 * An open stream holds its socket, so a finite limit could leave later requests queued.
 */
const agent = new http.Agent({ keepAlive: true, maxSockets: Infinity });

/** Just enough of a browser's XMLHttpRequest for the cloud client's streams, over Node's HTTP. */
export class NodeXMLHttpRequest {
  readyState = 0;
  status = 0;
  statusText = '';
  responseText = '';
  response = '';
  responseType = '';
  withCredentials = false;
  onreadystatechange: ((event: { target: NodeXMLHttpRequest }) => void) | null = null;

  private method = 'GET';
  private url = '';
  private sent: Record<string, string> = {};
  private received: http.IncomingHttpHeaders = {};
  private request?: http.ClientRequest;
  private aborted = false;

  open(method: string, url: string) {
    this.method = method;
    this.url = url;
    this.move(1);
  }

  setRequestHeader(name: string, value: string) {
    this.sent[name] = value;
  }

  getResponseHeader(name: string) {
    // Node lowercases incoming header names.
    const value = this.received[name.toLowerCase()];
    return Array.isArray(value) ? value.join(', ') : (value ?? null);
  }

  getAllResponseHeaders() {
    return Object.entries(this.received)
      .map(([name, value]) => `${name}: ${String(value)}`)
      .join('\r\n');
  }

  send(body?: string | null) {
    this.request = http.request(this.url, { method: this.method, headers: this.sent, agent }, response => {
      this.status = response.statusCode ?? 0;
      this.statusText = response.statusMessage ?? '';
      this.received = response.headers;
      // Keeps a character split across two chunks whole.
      response.setEncoding('utf8');
      this.move(2);
      response.on('data', (text: string) => {
        // Text accumulates: chunks "ab" and "c" show the handler "ab", then "abc".
        this.responseText += text;
        this.response = this.responseText;
        this.move(3);
      });
      response.on('end', () => this.move(4));
      response.on('error', () => this.fail());
    });
    this.request.on('error', () => this.fail());
    this.request.end(body ?? undefined);
  }

  abort() {
    // Set before `destroy`, so that an error it causes reaches no handler.
    this.aborted = true;
    this.request?.destroy();
  }

  private fail() {
    // Request and response may both report one failure; only the first counts.
    if (this.readyState === 4) return;
    this.status = 0;
    this.move(4);
  }

  private move(state: number) {
    if (this.aborted) return;
    this.readyState = state;
    this.onreadystatechange?.({ target: this });
  }
}
