import { pageVariables } from '@vandrel/framework/page';
import { afterEach, expect, test, vi } from 'vitest';
import { checkCredentials } from './risk-check';

afterEach(() => pageVariables.publish({ nativeBridge: undefined }));

test.each([
  ['hands over its word', 'word', 0, 'word'],
  ['never does', undefined, 10_000, undefined],
])(
  'The phone’s risk check %s, and the sign-in continues either way',
  async (_what, message, longest, tokenId) => {
    vi.useFakeTimers();
    const asked: Record<string, unknown>[] = [];
    vi.stubGlobal('fetch', async (_address: string, { body }: { body: string }) => {
      const request = JSON.parse(body);
      asked.push(request);
      const answers: Record<string, object> = {
        INIT_AUTH0: { action: 'RISK_EVAL_AUTH0' },
        RISK_EVAL_AUTH0: { riskCheckUrl: '/judge' },
      };
      return Response.json(answers[request.action] ?? { action: 'SUCCESS' });
    });
    const listeners: Record<string, (event: object) => void> = {};
    const opened = {
      addEventListener: (event: string, listener: () => void) =>
        Object.assign(listeners, { [event]: listener }),
      executeScript: () => listeners['message']!({ data: { message } }),
      close: vi.fn(),
    };
    const open = vi.fn(() => opened);
    pageVariables.publish({ nativeBridge: { inAppBrowser: { open } } });

    const checking = checkCredentials({ username: 'nora', password: 'secret' });
    await expect.poll(() => listeners['message']).toBeDefined();
    expect(open).toHaveBeenCalledWith(
      `${location.origin}/loginLite-rem/v1/judge`,
      '_blank',
      'hidden=yes',
    );
    listeners['loadstop']!({});
    await vi.advanceTimersByTimeAsync(longest);
    expect(await checking).toEqual({ action: 'SUCCESS' });
    expect(asked.at(-1)).toEqual({
      type: 'createRiskResultRequest',
      action: 'RISK_RESULT_AUTH0',
      tokenId,
    });
    expect(opened.close).toHaveBeenCalledOnce();
  },
);
