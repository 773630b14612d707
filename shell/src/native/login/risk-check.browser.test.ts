import { pageVariables } from '@vandrel/framework/page';
import { afterEach, expect, test, vi } from 'vitest';
import { checkCredentials } from './risk-check';

afterEach(() => pageVariables.publish({ nativeBridge: undefined }));

test.each([
  { what: 'hands over its word', message: 'word', maxDuration: 0, tokenId: 'word' },
  { what: 'never does', message: undefined, maxDuration: 10_000, tokenId: undefined },
])(
  'The phone’s risk check $what, and the sign-in continues either way',
  async ({ message, maxDuration, tokenId }) => {
    vi.useFakeTimers();
    const requests: Record<string, unknown>[] = [];
    vi.stubGlobal('fetch', async (_address: string, { body }: { body: string }) => {
      const request = JSON.parse(body);
      requests.push(request);
      const answers: Record<string, object> = {
        INIT_AUTH0: { action: 'RISK_EVAL_AUTH0' },
        RISK_EVAL_AUTH0: { riskCheckUrl: '/judge' },
      };
      return Response.json(answers[request.action] ?? { action: 'SUCCESS' });
    });
    const listeners: Record<string, (event: object) => void> = {};
    const hiddenWindow = {
      addEventListener: (event: string, listener: () => void) =>
        Object.assign(listeners, { [event]: listener }),
      executeScript: () => listeners['message']!({ data: { message } }),
      close: vi.fn(),
    };
    const open = vi.fn(() => hiddenWindow);
    pageVariables.publish({ nativeBridge: { inAppBrowser: { open } } });

    const checking = checkCredentials({ username: 'nora', password: 'secret' });
    await expect.poll(() => listeners['message']).toBeDefined();
    expect(open).toHaveBeenCalledWith(
      `${location.origin}/loginLite-rem/v1/judge`,
      '_blank',
      'hidden=yes',
    );
    listeners['loadstop']!({});
    await vi.advanceTimersByTimeAsync(maxDuration);
    expect(await checking).toEqual({ action: 'SUCCESS' });
    expect(requests.at(-1)).toEqual({
      type: 'createRiskResultRequest',
      action: 'RISK_RESULT_AUTH0',
      tokenId,
    });
    expect(hiddenWindow.close).toHaveBeenCalledOnce();
  },
);
