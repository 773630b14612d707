import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Failure } from '@vandrel/framework/kit/failure';
import { useText } from '@vandrel/framework/locale';
import { Pages } from '@vandrel/framework/pages';
import { userInfo } from '@vandrel/framework/user';
import { hasMore } from '@vandrel/payroll/service';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtExpandCollapseBehavior } from '@vandrel/zarnet/react/expand-collapse-behavior';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { accountNumberText } from '../grid/cells';
import { type Affiliation, PayrollAction } from '../records';
import { measureDialogRequest, rethrowRemoteError, statusManagerService } from '../remote';
import type { Key } from '../texts/en';
import type { PayrollDialogData } from './payroll-dialogs';

type AffiliationType = 'C2C' | 'SameFEIN';
const names: Record<AffiliationType, string> = { C2C: 'C2C', SameFEIN: 'Same FEIN' };

function relationshipsOf(accountNumber: string, affiliation: AffiliationType): Pages<Affiliation> {
  const sameFein = affiliation === 'SameFEIN' ? 'sameFein' : undefined;
  return new Pages(({ page }) =>
    measureDialogRequest({ status: PayrollAction.VIEW_RELATIONSHIPS, affiliation }, async () => {
      const found = await statusManagerService
        .relationships({
          accountNumber,
          userGuid: userInfo().guid,
          filteredclient: accountNumber,
          page,
          sameFein,
        })
        .catch(rethrowRemoteError(`Failed to get ${names[affiliation]} relationships`));
      return { ...found, hasMore: hasMore(found) };
    }),
  );
}

class Relationships {
  readonly C2C: Pages<Affiliation>;
  readonly SameFEIN: Pages<Affiliation>;
  constructor(accountNumber: string) {
    this.C2C = relationshipsOf(accountNumber, 'C2C');
    this.SameFEIN = relationshipsOf(accountNumber, 'SameFEIN');
  }
  connect() {
    void this.C2C.more();
    void this.SameFEIN.more();
    return [this.C2C.end, this.SameFEIN.end];
  }
}

export const RelationshipsDialog = observer(function RelationshipsDialog({
  data: { payroll },
}: DialogProps<PayrollDialogData>) {
  const text = useText<Key>();
  const { client } = payroll;
  const { C2C, SameFEIN } = useController(() => new Relationships(client.accountNumber));
  const [open, setOpen] = useState<AffiliationType | undefined>('C2C');
  const onlyC2C = SameFEIN.isEmpty;
  return (
    <DialogFrame title={text('psm.relationships.title', client.name)}>
      {C2C.isEmpty && onlyC2C ? (
        <QelEmptyStateMessage title="psm.relationships.none" />
      ) : (
        <>
          <RelationshipsList
            affiliationType="C2C"
            pages={C2C}
            onlyC2C={onlyC2C}
            isOpen={open === 'C2C'}
            handleToggle={(isOpen) => setOpen(isOpen ? 'C2C' : undefined)}
          />
          {!onlyC2C && (
            <RelationshipsList
              affiliationType="SameFEIN"
              pages={SameFEIN}
              isOpen={open === 'SameFEIN'}
              handleToggle={(isOpen) => setOpen(isOpen ? 'SameFEIN' : undefined)}
            />
          )}
        </>
      )}
    </DialogFrame>
  );
});

interface RelationshipsListProps {
  affiliationType: AffiliationType;
  pages: Pages<Affiliation>;
  /** True if this is the only list in the dialog. It can't be collapsed then. */
  onlyC2C?: boolean;
  isOpen: boolean;
  handleToggle(isOpen: boolean): void;
}

const RelationshipsList = observer(function RelationshipsList(props: RelationshipsListProps) {
  const { affiliationType, pages, onlyC2C, isOpen, handleToggle } = props;
  const text = useText<Key>();
  const { rows, state, total = 0, hasMore, error, isNew, more } = pages;
  const id = `content_expand.${affiliationType === 'C2C' ? 0 : 1}`;
  const sorted = sortBy(rows, ['clientAcctNbr']);
  const isLoading = state === 'loading';
  // Shows a dash until the companies are loaded, as 0 would mean that there are none.
  const name = text(`psm.relationships.${affiliationType}`, isNew ? '–' : total);
  return (
    <section className="psm-relationships">
      <h3>
        {!onlyC2C && (
          <ZrtButton data-variant="compact-nobg" aria-controls={id} aria-label={name}>
            <ZrtExpandCollapseBehavior
              open={isOpen}
              onZrtEventExpandCollapseChange={(event) => {
                event.preventDefault();
                handleToggle(event.detail);
              }}
            />
          </ZrtButton>
        )}
        {name}
        <small>&nbsp;{text(`psm.relationships.${affiliationType}.about`)}</small>
      </h3>
      <div id={id} hidden={!onlyC2C && !isOpen}>
        {isLoading && isNew && <ZrtSkeletalLoader />}
        <ul className="psm-lines">
          {sorted.map(({ clientAcctNbr, clientName }, index) => (
            <li key={clientAcctNbr ?? index}>
              {accountNumberText(clientAcctNbr)}&nbsp;{clientName}
            </li>
          ))}
        </ul>
        {state === 'failed' && (
          <Failure error={error} action={{ text: 'qel.core.label.retry', run: more }} />
        )}
        {hasMore && !isNew && state !== 'failed' && (
          <ZrtButton data-variant="tertiary" aria-disabled={isLoading} onClick={() => void more()}>
            <ZrtBusyIndicator busy={isLoading}>
              <span slot="busy">{text('psm.relationships.busy')}</span>
              <span slot="done">{text('psm.relationships.done')}</span>
            </ZrtBusyIndicator>
            {!isLoading && text('psm.showMore')}
          </ZrtButton>
        )}
      </div>
    </section>
  );
});
