import { QelLoad, type QelLoadProps } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { Observer } from 'mobx-react-lite';
import type { Key } from './texts/en';

interface AnnouncedLoadProps<T> extends Omit<QelLoadProps<T>, 'skeleton'> {
  /** Prefix of the text keys. The texts `busy` and `done` have to exist for it. */
  textPrefix: 'upcomingDates' | 'upcomingPayrolls' | 'previousPayrolls';
  busyId?: string;
}

/** Shows a list of the tile, and tells screen readers when it starts and finishes loading. */
export function AnnouncedLoad<T>({ textPrefix, busyId, ...list }: AnnouncedLoadProps<T>) {
  const text = useText<Key>();
  const { load } = list;
  return (
    <>
      <Observer>
        {() => (
          <ZrtBusyIndicator
            className="payroll-coming"
            busy={load.state === 'loading' && load.value === undefined}
            data-testid={busyId}
          >
            <span slot="busy">{text(`${textPrefix}.busy`)}</span>
            {load.state !== 'failed' && <span slot="done">{text(`${textPrefix}.done`)}</span>}
            <ZrtSkeletalLoader slot="indicator" />
          </ZrtBusyIndicator>
        )}
      </Observer>
      <QelLoad {...list} skeleton={null} />
    </>
  );
}
