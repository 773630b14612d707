/*
 * Shows a text by its key and a ready one, where the arguments give `23 of 24 payees`.
 */
import { QelLocalize } from '@vandrel/framework/kit/localize';
import type { Page } from '../page';

export const page: Page = {
  states: {
    'A key': () => <QelLocalize text="qel.core.selector.count" args={[3]} />,
    'A ready text': () => <QelLocalize text="{0} of {1} payees" args={[23, 24]} />,
  },
};
