// npm start     builds the portal and serves it with the sandbox
// npm run dev   serves the sources, with live reload
import { createServer } from 'node:net';
import { buildPortal, ensurePackages, outDirOptions, port, runTool } from './ready.mjs';

ensurePackages();
const isPortFree = await new Promise((resolve) => {
  const server = createServer();
  server.once('error', () => resolve(false));
  server.listen(port, 'localhost', () => server.close(() => resolve(true)));
});
if (!isPortFree) {
  console.error(`Port ${port} is taken. PORT=5000 npm start takes another.`);
  process.exit(1);
}
const isDev = process.argv.includes('--dev');
if (!isDev && !buildPortal()) process.exit(1);
const command = isDev ? [] : ['preview', ...outDirOptions];
// Without the lock, several servers can run at the same time, each on its own port.
const hasSucceeded = runTool('vite', [...command, '--bypass-lock']);
process.exit(hasSucceeded ? 0 : 1);
