import './benchmarks.css';
import { useController } from '@vandrel/framework/controller';
import { openDialog } from '@vandrel/framework/dialogs';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelCard } from '@vandrel/framework/kit/card';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { BenchmarkButton, BenchmarkDialog } from './benchmark-dialog';
import { isCompBenchmarkEligible } from './benchmarks-service';
import type { Key } from './texts/en';

const ids = 'vandrel.app.compBenchmark.entryBanner';
const open = (company: ClientSelectionItem) => openDialog(BenchmarkDialog, company, { width: 640 });

/** Leads to the pay that other employers offer. Hidden if the company can't use benchmarks. */
export const CompensationBenchmarkBannerStandalone = observer(
  function CompensationBenchmarkBannerStandalone() {
    const text = useText<Key>();
    const { company } = usePlace();
    const { load } = useController(() =>
      loadOnce(async (client) => client !== undefined && isCompBenchmarkEligible(client)),
    );
    if (!load.value) return null;
    return (
      <QelCard header="benchmarks.title">
        <div className="benchmarks-banner" data-testid={`${ids}.banner`}>
          <p data-testid={`${ids}.bannerText`}>{text('benchmarks.banner')}</p>
          <BenchmarkButton
            id="entryBanner.callToAction"
            text="benchmarks.open"
            onClick={() => void open(company!)}
          />
        </div>
      </QelCard>
    );
  },
);
