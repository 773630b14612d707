import { execFile } from 'node:child_process';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { root, toolPath } from '../../scripts/ready.mjs';

/**
 * Builds the portal with the given settings, and returns the folder. Journeys run in parallel, so
 * each build needs its own folder.
 */
export async function buildRelease(
  name: string,
  settings: Record<string, string>,
): Promise<string> {
  const folder = join(root, 'node_modules/.cache', name);
  const options = ['--logLevel', 'warn', '--outDir', folder, '--emptyOutDir', '--bypass-lock'];
  await promisify(execFile)(process.execPath, [toolPath('vite'), 'build', ...options], {
    cwd: root,
    env: { ...process.env, NODE_ENV: 'production', ...settings },
  });
  return folder;
}
