import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { ZrtAvatar } from '../react/avatar';

const picture = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="1" height="1"/>';

test('If a picture fails to load, the avatar shows the initials and reports one error', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  const onLoadError = vi.fn();
  const draw = (src: string) =>
    act(() =>
      root.render(
        <ZrtAvatar src={src} alt="Marisol Alvarez" onError={() => onLoadError(src)}>
          <span className="fallback">MA</span>
        </ZrtAvatar>,
      ),
    );
  for (const src of ['data:,first', 'data:,second']) {
    draw(src);
    await expect.poll(() => onLoadError).toHaveBeenLastCalledWith(src);
    await expect.element(page.getByText('MA')).toBeVisible();
  }
  draw(picture);
  await expect
    .element(page.getByRole('img', { name: 'Marisol Alvarez' }))
    .toHaveAttribute('src', picture);
  draw('');
  await expect.element(page.getByText('MA')).toBeVisible();
  expect(onLoadError).toHaveBeenCalledTimes(2);
  act(() => root.unmount());
});
