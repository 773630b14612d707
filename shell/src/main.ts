import { showStartFailure } from './start/start-failure';

const open = async () => (await import('./page')).start();

// Who has signed in before will most likely need no form: then the frame's code comes beside the page's, not after it.
if (document.cookie.includes('_vdxlandinglogin=')) import('./frame/frame').catch(() => undefined);
open().catch((error) => showStartFailure(error, open));
