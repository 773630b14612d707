import './batch.css';
import { type StateChange, workingCompany } from '@vandrel/framework/global-state';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { usePlace } from '@vandrel/framework/place';
import { goBack, trailTo } from '@vandrel/framework/way-back';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { undefinedIfMissing } from '@vandrel/time/account';
import {
  loadManyPeopleEnvironment,
  type ManyAction,
  type ManyPeopleEnvironment,
  ManyPeopleFrame,
} from '@vandrel/time/many-people-frame';
import type { ReactNode } from 'react';
import { cardTrailFallback } from '../summary/hand-over';
import { actions } from './actions';
import { readOptions } from './options';

const Frame = ({ children }: { children?: ReactNode }) => (
  <>
    <QelBackLink otherwise={cardTrailFallback} />
    {children}
  </>
);

interface ChangesProps {
  host: ManyPeopleEnvironment;
  /** Empty if the company's time service doesn't support batch actions. */
  actions: Readonly<Record<string, ManyAction>>;
}

function Changes({ host, actions }: ChangesProps) {
  const place = usePlace();
  /** Goes back to the time card list, as the user left it. */
  const leave = () => {
    const trail = trailTo(place);
    if (trail) goBack(trail);
    else cardTrailFallback.open();
  };
  return (
    <ManyPeopleFrame
      address="cardBatch"
      title="vandrel.app.time.batch"
      cardId=".actioncontainer"
      host={host}
      actions={actions}
      leave={leave}
    />
  );
}

/** The application that makes one change to the time cards of many employees. */
export const TimeCardBatchActionApp = withLazyloadBoundary(Changes, {
  Frame,
  mapLoadToProps: async ({ proposed }: StateChange) => {
    const host = await loadManyPeopleEnvironment(workingCompany(proposed));
    const options = await readOptions(host).catch(undefinedIfMissing);
    return { host, actions: options ? actions : {} };
  },
});
