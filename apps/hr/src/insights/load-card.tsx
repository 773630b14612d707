import { isMissing } from '@vandrel/framework/errors';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import type { Load } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Key } from '../texts/en';

interface LoadCardProps<T> {
  title: Key;
  load: Load<T, any>;
  autoId?: string;
  children(value: Exclude<T, undefined>): ReactNode;
}

/**
 * A card of the HR dashboard that loads its data by itself. While it loads or after an error, only
 * this card shows a message. It is hidden if the portal doesn't have the service.
 */
export const LoadCard = observer(function LoadCard<T>({
  title,
  load,
  autoId,
  children,
}: LoadCardProps<T>) {
  if (isMissing(load.error)) return null;
  if (load.value !== undefined) return <QelLoad load={load}>{children}</QelLoad>;
  return (
    <QelCard header={title}>
      <QelLoad load={load} autoId={autoId}>
        {() => null}
      </QelLoad>
    </QelCard>
  );
});
