import { spawnSync } from 'node:child_process';

// `npm run format`: a command of its own, so that it installs what it needs as the others do.

const { status } = spawnSync(
  process.execPath,
  ['node_modules/@biomejs/biome/bin/biome', 'check', '--write', ...process.argv.slice(3)],
  { stdio: 'inherit' },
);
process.exitCode = status ?? 1;
