import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { EventingService } from '../eventing/eventing';
import { inject } from '../injector/injector';
import { pageVariables } from '../page/page';
import { type AvatarChange, QEL_AVATAR_CHANGE, QelAvatar } from './avatar';

test('it shows what was announced for its key last, until the page hands over something else', async () => {
  const { jspVars } = pageVariables;
  pageVariables.publish({ jspVars: { photos: { workerCdnUrl: '/missing/workers', userCdnUrl: '/missing/users' } } });
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => {
    root.unmount();
    pageVariables.publish({ jspVars });
  });
  const avatar = () => document.querySelector('zrt-avatar')!;
  const announce = (change: AvatarChange) => inject(EventingService).announce('test', QEL_AVATAR_CHANGE, change);
  const asked = vi.spyOn(HTMLImageElement.prototype, 'src', 'set');
  onTestFinished(() => asked.mockRestore());

  root.render(<QelAvatar avatarKey="7" initials="MA" />);
  await vi.waitFor(() => expect(avatar().textContent).toBe('MA'));
  void announce({ key: '8', action: 'update', initials: 'XX' });
  void announce({ key: '7', action: 'update', initials: 'MB', id: 'a/b' });
  // Neither place has the photo, so the initials stay.
  await vi.waitFor(() => expect([avatar().src, avatar().textContent]).toEqual(['', 'MB']));
  void announce({ key: '7', action: 'remove' });
  root.render(<QelAvatar avatarKey="7" initials="MC" />);
  await vi.waitFor(() => expect(avatar().textContent).toBe('MC'));
});
