import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import type { TaxAgency } from './agency-records';
import { exampleOf } from './id-format';
import type { Key } from './texts/en';

interface AgencyDetailsCardProps {
  agency: TaxAgency;
  /**
   * True if the card can be collapsed. It is collapsed at first, because the guide's step is more
   * important.
   */
  collapsible?: boolean;
  autoId?: string;
}

export function AgencyDetailsCard({ agency, collapsible = false, autoId }: AgencyDetailsCardProps) {
  const text = useText<Key>();
  const {
    agencyName,
    taxStateFullName,
    regulations = [],
    taxpayerIdName,
    validFormatMasks = [],
    turnaroundTime,
  } = agency;
  return (
    <QelCard
      autoId={autoId}
      header={text('taxes.agency', agencyName)}
      collapsible={collapsible}
      defaultOpen={!collapsible}
    >
      <Facts>
        <Fact label="taxes.agency.state">{taxStateFullName}</Fact>
        <Fact label="taxes.agency.taxes">
          {regulations.map(({ taxTypeName }) => taxTypeName).join(', ')}
        </Fact>
        <Fact label="taxes.agency.number">{taxpayerIdName}</Fact>
        <Fact label="taxes.agency.forms">{validFormatMasks.map(exampleOf).join(' · ')}</Fact>
        <Fact label="taxes.agency.time">{turnaroundTime}</Fact>
      </Facts>
    </QelCard>
  );
}
