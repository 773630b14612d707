import { isMissing } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import type { Load } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';

interface HubCardProps<T> {
  /** Part of the keys of the card's texts. */
  name: 'board' | 'summary' | 'clocks' | 'tasks';
  autoId: string;
  load: Load<T, any>;
  description?(value: T): ReactNode;
  /** The text of the button in the footer. */
  openText?: Key;
  onOpen?(value: T): void;
  children(value: Exclude<T, undefined>): ReactNode;
}

const idPrefix = 'vandrel.app.time.admin.hub';

/**
 * A card of the overview. It loads its data, and has a button for details in its footer. It isn't
 * shown if the service doesn't have this data for the company.
 */
export const HubCard = observer(function HubCard<T>({
  name,
  autoId,
  load,
  description,
  openText = `${idPrefix}.details`,
  onOpen,
  children,
}: HubCardProps<T>) {
  const { value, error } = load;
  if (value === undefined && isMissing(error)) return null;
  return (
    <QelCard
      autoId={`${idPrefix}.${autoId}`}
      header={`${idPrefix}.${name}.title` satisfies Key}
      description={value && description?.(value)}
      actions={
        onOpen && (
          <QelButton
            kind="tertiary"
            text={openText}
            autoId={`${idPrefix}.${autoId}.details`}
            disabled={value === undefined}
            onClick={() => onOpen(value!)}
          />
        )
      }
    >
      <QelLoad load={load} header={`${idPrefix}.${name}.failed`}>
        {children}
      </QelLoad>
    </QelCard>
  );
});
