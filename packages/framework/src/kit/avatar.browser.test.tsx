import { expect, onTestFinished, test, vi } from 'vitest';
import { EventingService } from '../eventing/eventing';
import { draw } from '../fixtures/fixtures';
import { inject } from '../injector/injector';
import { pageVariables } from '../page/page';
import { type AvatarChange, QEL_AVATAR_CHANGE, QelAvatar } from './avatar';

test('An avatar shows the last announced photo or initials until the page passes new ones', async () => {
  const { jspVars } = pageVariables;
  pageVariables.publish({
    jspVars: { photos: { workerCdnUrl: '/missing/workers', userCdnUrl: '/missing/users' } },
  });
  onTestFinished(() => pageVariables.publish({ jspVars }));
  const avatar = () => document.querySelector('zrt-avatar')!;
  const announce = (change: AvatarChange) =>
    inject(EventingService).announce('test', QEL_AVATAR_CHANGE, change);
  vi.spyOn(HTMLImageElement.prototype, 'src', 'set');

  const root = draw(<QelAvatar avatarKey="7" initials="MA" />);
  await expect.poll(() => avatar().textContent).toBe('MA');
  void announce({ key: '8', action: 'update', initials: 'XX' });
  void announce({ key: '7', action: 'update', initials: 'MB', id: 'a/b' });
  // The photo is in neither of the two folders, so the initials stay.
  await expect.poll(() => [avatar().src, avatar().textContent]).toEqual(['', 'MB']);
  void announce({ key: '7', action: 'remove' });
  root.render(<QelAvatar avatarKey="7" initials="MC" />);
  await expect.poll(() => avatar().textContent).toBe('MC');
});
