/*
 * Shows the button in three kinds, crossed with an icon, the small size, loading and disabled, and
 * then the split button with a menu. The states map over the same `kinds`, so a kind added there
 * appears in each of them except the split buttons, which are written out one by one.
 */
import { QelButton, QelSplitButton } from '@vandrel/framework/kit/button';
import type { Page } from '../page';

/**
 * The literal types let each entry serve both as the React key and as the `kind` prop.
 */
const kinds = ['primary', 'secondary', 'tertiary'] as const;
/**
 * Shared by the three split buttons; choosing an option does nothing.
 */
const options = [
  { text: 'Add a link', onClick: () => undefined },
  { text: 'Request a document', onClick: () => undefined },
];

export const page: Page = {
  states: {
    Kinds: () => (
      <>
        {kinds.map((kind) => (
          <QelButton key={kind} kind={kind} text="qel.core.label.add" />
        ))}
      </>
    ),
    'With an icon': () => (
      <>
        {kinds.map((kind) => (
          <QelButton key={kind} kind={kind} icon="button-add-white" text="Add document" />
        ))}
      </>
    ),
    Small: () => (
      <>
        {kinds.map((kind) => (
          <QelButton key={kind} kind={kind} size="small" text="qel.core.label.select" />
        ))}
      </>
    ),
    Loading: () => (
      <>
        {kinds.map((kind) => (
          <QelButton key={kind} kind={kind} loading text="qel.core.label.save" />
        ))}
      </>
    ),
    Disabled: () => (
      <>
        {kinds.map((kind) => (
          <QelButton key={kind} kind={kind} disabled text="qel.core.label.submit" />
        ))}
      </>
    ),
    'With more options': () => (
      <>
        <QelSplitButton kind="primary" icon="cross-plus" text="Add document" options={options} />
        <QelSplitButton text="Add document" options={options} />
        <QelSplitButton size="small" text="Add document" options={options} />
      </>
    ),
  },
};
