/*
 * Shows the avatar in five colors, in its sizes and in the form for a company, which is not round.
 */
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import type { Page } from '../page';

/**
 * Literal numbers, since a plain `number[]` would lose the exact values.
 */
const colors = [1, 2, 3, 4, 5] as const;

export const page: Page = {
  states: {
    Colors: () => (
      <>
        {colors.map((color) => (
          <QelAvatar key={color} color={color} initials="MA" />
        ))}
      </>
    ),
    // The middle one passes no `size` and so shows the default between the two named sizes.
    Sizes: () => (
      <>
        <QelAvatar size="small" initials="MA" />
        <QelAvatar initials="MA" />
        <QelAvatar size="large" initials="MA" />
      </>
    ),
    'A company': () => <QelAvatar round={false} initials="JF" />,
  },
};
