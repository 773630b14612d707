import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { openForm8955 } from '../form5500/entry';
import { type Filing, filingRels } from '../form5500/records';
import { retirementApps } from '../shared/codes';
import { can } from '../shared/remote';
import { ids } from './ids';
import type { Key } from './texts/en';

/** Returns the form of this year. If there is none, returns the form of last year. */
export function form8955FilingIn(filings: readonly Filing[] = []): Filing | undefined {
  const year = new Date().getFullYear();
  const isPosted = (filing: Filing) =>
    filing.postSsaWebInd === 'Y' && can(filing, filingRels.form8955);
  const ofYear = (filingYear: number) =>
    filings.find((filing) => filing.filingYear === filingYear && isPosted(filing));
  return ofYear(year) ?? ofYear(year - 1);
}

/** Links to the form about employees who left with a right to a later pension. */
export function Form8955SsaTile({ filings }: { filings: readonly Filing[] | undefined }) {
  const text = useText<Key>();
  const form = form8955FilingIn(filings);
  if (!form || !isAppAvailable(retirementApps.form8955)) return null;
  return (
    <QelCard
      header={text(
        'retirement.compliance.container.annual.forms.8955.tile.label',
        `${form.filingYear}`,
      )}
      description="retirement.compliance.container.annual.forms.8955.tile.description"
      headerActions={
        <QelButton
          kind="primary"
          autoId={ids.COMPLIANCE_APP.ANNUAL_FORMS_8955_BUTTON}
          text="retirement.compliance.container.annual.forms.8955.tile.button"
          onClick={() => openForm8955(form)}
        />
      }
    />
  );
}
