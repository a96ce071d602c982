/** One process serves each protocol on the port where the official client's tools expect it. */
export interface Ports {
  documents: number;
  accounts: number;
  functions: number;
  realtime: number;
  files: number;
  /** The web app itself, with `/settings.json` and the outbox. */
  page: number;
}

export const DEFAULT_PORTS: Ports = {
  documents: 8080,
  accounts: 9099,
  functions: 5001,
  realtime: 9000,
  files: 9199,
  page: 8100,
};

/** Faults that a test asks for; a server that people use has none of them. */
export interface TestSwitches {
  now?: () => number;
  /** By operation name, `sendMessage` or a grouped type. */
  operations: Record<
    string,
    { delay?: number; refuse?: { code: string; message: string }; loseAnswer?: boolean }
  >;
  /** Path prefixes of documents and nodes whose direct writes are refused. */
  refuseWrites: string[];
  /** Accept the administrator's token. */
  administrator: boolean;
  /** Run every transaction twice and drop the first result, as production may. */
  rehearse: boolean;
}

export interface ServerOptions {
  /** Holds the database file, uploaded files and the token secret. */
  dataFolder: string;
  /** 0 picks a free port. One that is not named here gives way when its usual number is taken; the page's never does. */
  ports?: Partial<Ports>;
  /** Address to listen on; anything but loopback opens the server to the network. */
  host?: string;
  /** The built web app, served on the page port. */
  pageFolder?: string;
  /** Where the web app is when another program serves it: links to this server lead on to there. */
  appAddress?: string;
  /** "dev" (default), "hom" or "prod": the same value that the app was built with. */
  env?: string;
  test?: Partial<TestSwitches>;
}

export interface RunningServer {
  ports: Ports;
  /** Changed by a test while the server runs. */
  test: TestSwitches;
  /** Ends when no work for later is due. The server does it by itself too; this is for tests that have moved the clock. */
  runJobs(): Promise<void>;
  stop(): Promise<void>;
}
