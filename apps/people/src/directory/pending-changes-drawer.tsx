import './directory.css';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { initialsOf, nameOf } from '@vandrel/people/person';
import type { WorkerWithPendingChange } from '@vandrel/people/records';
import { observer } from 'mobx-react-lite';
import { peopleService } from '../data/people-service';
import { EmailLink, PhoneLink, phoneText } from '../person/contacts';
import type { Key } from '../texts/en';
import { companiesIn } from './directory-stage';
import { emailFor, phoneFor } from './reach';

export interface PendingChangesDrawerContext {
  caid: string;
}

const pageSize = 20;

class PendingController {
  caid = '';
  readonly drawer = new DrawerBase<PendingChangesDrawerContext>();
  readonly load = new Load((caid: string) => this.loadPage(caid, this.page));
  private page = 0;

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => this.show(this.drawer.context!.caid) });
    return this.load.end;
  }

  show(caid: string): void {
    this.caid = caid;
    this.page = 0;
    void this.load.clearAndLoad(caid);
  }
  /**
   * Loads another page. The current one stays visible until then, so that its buttons keep the
   * focus.
   */
  turnTo(page: number): void {
    this.page = page;
    void this.load.reload();
  }

  /**
   * Returns a page of workers. If some have approved their change in the meantime, the requested
   * page may no longer exist, and the last one is returned.
   */
  private async loadPage(
    caid: string,
    page: number,
  ): Promise<{ workers: WorkerWithPendingChange[]; total: number; page: number }> {
    const query = {
      changeRequestType: 'direct-deposit',
      finalApprover: 'affected-person',
      size: pageSize,
      page,
    } as const;
    const { rows: workers, total = workers.length } = await peopleService.pendingWorkers({
      caid,
      ...query,
    });
    const lastPage = Math.max(0, Math.ceil(total / pageSize) - 1);
    return page > lastPage ? this.loadPage(caid, lastPage) : { workers, total, page };
  }
}

/**
 * The drawer with workers whose new bank account isn't used yet, because they still have to approve
 * it. An administrator can remind them.
 */
export const PeopleDDPendingApprovalsDrawer = observer(function PeopleDDPendingApprovalsDrawer() {
  const text = useText<Key>();
  const pending = useController(() => new PendingController());
  const companies = companiesIn(inject(GlobalStateService).getState());
  return (
    <DrawerFrame title="people.pending.title" subtitle="people.pending.text">
      <div className="people-record">
        {companies.length > 1 && (
          <FieldFrame className="qel-field" id="pending-company" label="people.company">
            <select
              id="pending-company"
              value={pending.caid}
              onChange={({ target }) => pending.show(target.value)}
            >
              {companies.map(({ caid, displayName }) => (
                <option key={caid} value={caid}>
                  {displayName}
                </option>
              ))}
            </select>
          </FieldFrame>
        )}
        <QelLoad load={pending.load} maxRetries={3}>
          {({ workers, total, page }) => {
            if (total === 0)
              return (
                <QelEmptyStateMessage
                  icon="check"
                  title="people.pending.empty"
                  description="people.pending.emptyText"
                />
              );
            const pager = {
              page: page + 1,
              pages: Math.ceil(total / pageSize),
              turnTo: (next: number) => pending.turnTo(next - 1),
            };
            return (
              <section aria-label={text('people.pending.count', total)}>
                <p className="people-note">{text('people.pending.count', total)}</p>
                <QelCardList>
                  {workers.map((worker, index) => (
                    <PendingWorker key={worker.workerId} worker={worker} index={index} />
                  ))}
                </QelCardList>
                {total > pageSize && <QelPaginationControls pager={pager} />}
              </section>
            );
          }}
        </QelLoad>
      </div>
    </DrawerFrame>
  );
});

function PendingWorker({ worker, index }: { worker: WorkerWithPendingChange; index: number }) {
  const { companyName, demographic, communication } = worker;
  const names = { ...demographic, companyName };
  const phone = phoneText(phoneFor(communication));
  const email = emailFor(communication);
  const id = `people.pending.[${index}]`;
  return (
    <QelRow>
      <QelAvatar
        autoId={`${id}.avatar`}
        initials={initialsOf(names)}
        round={!companyName}
        color={((index % 5) + 1) as 1}
      />
      <div className="people-waiting">
        <strong>{nameOf(names)}</strong>
        {phone && (
          <span data-testid={`${id}.phoneNumber`}>
            <PhoneLink phone={phone} />
          </span>
        )}
        {email && (
          <span data-testid={`${id}.email`}>
            <EmailLink email={email} />
          </span>
        )}
      </div>
    </QelRow>
  );
}
