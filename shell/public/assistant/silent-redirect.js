// @ts-check
import { IFrameWorker } from './iframe-worker.js';

new IFrameWorker();
