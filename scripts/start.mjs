// npm start        builds the portal and serves it with the sandbox behind it
// npm run dev      the same from the sources, with live reload
import { readyPackages, run, tool } from './ready.mjs';

readyPackages();
const serve = process.argv.includes('--dev') ? [] : ['preview'];
if (serve.length > 0 && !run(tool('vite'), ['build', '--configLoader', 'runner', '--logLevel', 'warn'])) process.exit(1);
process.exit(run(tool('vite'), [...serve, '--configLoader', 'runner', '--bypass-lock', '--logLevel', 'warn']) ? 0 : 1);
