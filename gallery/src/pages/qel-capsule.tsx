/*
 * Shows the capsule with and without a remove button, with an avatar, with a second line and
 * disabled.
 */
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import type { Page } from '../page';

/**
 * Does nothing, so a capsule stays after a click on its remove button. Leaving out `onDismiss`
 * gives the state without that button.
 */
const dismiss = () => undefined;

export const page: Page = {
  states: {
    'With a remove button': () => (
      <>
        <QelCapsule text="Alvarez, Marisol" onDismiss={dismiss} />
        <QelCapsule text="Bennett, Cole" avatar={{ initials: 'CB' }} onDismiss={dismiss} />
      </>
    ),
    'Without a remove button': () => <QelCapsule text="Everyone" />,
    'With a second line': () => (
      <QelCapsule text="Juniper & Finch Bakery" secondary="0071 4482" onDismiss={dismiss} />
    ),
    Disabled: () => <QelCapsule text="Alvarez, Marisol" disabled onDismiss={dismiss} />,
  },
};
