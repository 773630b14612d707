// npm start        builds the portal and serves it with the sandbox behind it
// npm run dev      the same from the sources, with live reload
import { buildPortal, readyPackages, run, tool } from './ready.mjs';

readyPackages();
const isDev = process.argv.includes('--dev');
if (!isDev && !buildPortal()) process.exit(1);
// Several may run beside one another, each on a port of its own.
process.exit(run(tool('vite'), [...(isDev ? [] : ['preview']), '--bypass-lock']) ? 0 : 1);
