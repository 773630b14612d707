import { settingsRights } from '@vandrel/company/codes';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { SetupTaxesController } from './setup-taxes-controller';
import { TaxStates } from './tax-states';

export const SetupTaxesPage = observer(function SetupTaxesPage() {
  const text = useText<Key>();
  const taxes = useController(() => new SetupTaxesController());
  const { isTask, context, list, finishing } = taxes;
  const { visible } = useRights(settingsRights).taxes;
  return (
    <>
      <QelUnifiedHeader
        titleKey="company.setupTaxes.title"
        breadcrumb={
          isTask ? (
            <BackLink text="company.setupTaxes.back" onClick={taxes.leave} />
          ) : (
            <QelBackLink />
          )
        }
      />
      <div className="company-taxes company-taxes-page">
        <p>{text('company.setupTaxes.text')}</p>
        {context.hasMSABeenSent && (
          <QelAlert status="INFORMATION" text="company.setupTaxes.agreementSent" />
        )}
        {/* Users who don't come from the set-up need the same right as in the settings. */}
        {isTask || visible ? (
          <TaxStates list={list} />
        ) : (
          <QelEmptyStateMessage
            icon="lock-locked"
            title="company.settings.none"
            description="company.settings.noneText"
          />
        )}
        <QelMessages id="company.setupTaxes" />
        {isTask && list.load.value && (
          <div className="company-actions">
            <QelButton
              kind="primary"
              text="company.setupTaxes.finish"
              loading={finishing.isRunning}
              onClick={() => void finishing.run()}
            />
          </div>
        )}
      </div>
    </>
  );
});
