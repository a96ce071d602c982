/** What the local server answers at `/settings.json`. */
export interface LocalSettings {
  projectId: string;
  ports: { documents: number; accounts: number; functions: number; realtime: number; files: number };
  /** Remote configuration: every value is a text. */
  remoteConfig: Record<string, string>;
}
