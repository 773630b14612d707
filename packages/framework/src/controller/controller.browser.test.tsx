import { StrictMode } from 'react';
import { expect, test } from 'vitest';
import { draw } from '../fixtures/fixtures';
import { useController } from './controller';

test('Everything that a controller starts ends when its component unmounts, even in strict mode', async () => {
  const open = new Set<string>();
  const begin = (name: string) => {
    open.add(name);
    return () => open.delete(name);
  };
  const View = () => {
    useController(() => ({ connect: () => [begin('subscription'), undefined, begin('load')] }));
    return <p>Tasks</p>;
  };
  const root = draw(
    <StrictMode>
      <View />
    </StrictMode>,
  );
  await expect.poll(() => [...open]).toEqual(['subscription', 'load']);
  root.unmount();
  await expect.poll(() => open.size).toBe(0);
});
