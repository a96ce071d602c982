import WebSocket from 'ws';
import { NodeXMLHttpRequest } from './xhr';

// The cloud client reaches the local server through these two, as it does in a browser.
Object.assign(globalThis, { XMLHttpRequest: NodeXMLHttpRequest });
globalThis.WebSocket ??= WebSocket as unknown as typeof globalThis.WebSocket;
