// npm start        builds the portal and serves it with the sandbox behind it
// npm run dev      the same from the sources, with live reload
import { createServer } from 'node:net';
import { buildPortal, ensurePackages, outDirOptions, port, runTool } from './ready.mjs';

ensurePackages();
const isFree = await new Promise((resolve) => {
  const server = createServer();
  server
    .once('error', () => resolve(false))
    .listen(port, 'localhost', () => server.close(() => resolve(true)));
});
if (!isFree) {
  console.error(`Port ${port} is taken. PORT=5000 npm start takes another.`);
  process.exit(1);
}
const isDev = process.argv.includes('--dev');
if (!isDev && !buildPortal()) process.exit(1);
// Several may run beside one another, each on a port of its own.
process.exit(
  runTool('vite', [...(isDev ? [] : ['preview', ...outDirOptions]), '--bypass-lock']) ? 0 : 1,
);
