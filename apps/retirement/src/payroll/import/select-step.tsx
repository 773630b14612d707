import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { retirementApps } from '../../shared/codes';
import { SumFoot } from '../../shared/sum-foot';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import { Busy } from './busy';
import { SelectableCard } from './selectable';
import { ImportStepBanner } from './step-banner';
import { useImportPayroll } from './wizard';

const messages = 'retirement.import.payroll.select';

/** The step in which the user selects the employees who were paid. */
export const SelectStep = observer(function SelectStep() {
  const text = useText<Key>();
  const wizard = useImportPayroll();
  const { payroll } = wizard;
  const people = useController(() => wizard.people);
  const sending = useAction(() => wizard.importPeople(), {
    id: messages,
    about: 'retirement.page.importPayroll',
  });
  const count = people.selected.length;
  return (
    <>
      <ImportStepBanner
        icon="quon-i-people-people-01"
        title="retirement.import.payroll.select.banner.title"
        desc="retirement.import.payroll.select.banner.desc"
      >
        <p>{text('retirement.import.payroll.select.table.header.participation.tooltip')}</p>
        {isAppAvailable(retirementApps.employees) && (
          <p>
            <ZrtButton role="link" onClick={() => openApp(retirementApps.employees)}>
              {text('retirement.import.payroll.select.banner.linkText')}
            </ZrtButton>{' '}
            {text('retirement.import.payroll.select.banner.desc2')}
          </p>
        )}
      </ImportStepBanner>
      <QelMessages id={messages} />
      {payroll.failure !== undefined && payroll.draft?.importId && (
        <Failure
          header="retirement.import.payroll.lost"
          error={payroll.failure}
          action={{ text: 'qel.core.label.retry', run: () => payroll.resume() }}
        />
      )}
      {payroll.status && !payroll.isUsable && (
        <QelAlert status="ERROR" text="retirement.import.payroll.upload.rejected" />
      )}
      {payroll.isRunning ? (
        <QelCard
          header="retirement.import.payroll.preparing"
          description="retirement.import.payroll.wait"
          actions={<QelButton text="qel.core.label.cancel" onClick={() => payroll.dismiss()} />}
        >
          <Busy />
        </QelCard>
      ) : (
        <QelList
          list={people}
          autoId={ids.IMPORT_PAYROLL.PEOPLE}
          label="retirement.import.payroll.select.banner.title"
          narrowRow={(row) => <SelectableCard row={row} />}
          empty={
            <QelEmptyStateMessage
              icon="search_people"
              title="retirement.import.payroll.select.none"
            />
          }
        />
      )}
      <SumFoot label={text('retirement.import.payroll.select.count')} sum={count}>
        <div className="qel-step-foot">
          <QelButton
            kind="primary"
            text="qel.core.label.continue"
            disabled={count === 0}
            loading={payroll.isRunning || sending.isRunning}
            onClick={() => void sending.run()}
          />
        </div>
      </SumFoot>
    </>
  );
});
