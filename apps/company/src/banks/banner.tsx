import { idProps } from '@vandrel/framework/auto-id';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { routingNumbers } from './settings';
import type { BankKey } from './texts/en';

const illustrations = { bank: 'quon-i-building-bank-01', pin: 'quon-i-location-locationpin-01' } as const;

interface BankBannerProps {
  title: BankKey;
  illustration: keyof typeof illustrations;
  /** Leads to where all routing numbers stand. */
  hasDirectory?: boolean;
}

export function BankBanner({ title, illustration, hasDirectory }: BankBannerProps) {
  const text = useText<BankKey>();
  const directory = hasDirectory && routingNumbers;
  return (
    <PictureBanner
      icon={illustrations[illustration]}
      title={title}
      text={directory ? 'systemBanks.bannerTitleText' : 'systemBanks.stageTitleText'}
    >
      {directory && (
        <a href={directory} target="_blank" rel="noreferrer" {...idProps('link')}>
          {text('systemBanks.titleButtonText')}
        </a>
      )}
    </PictureBanner>
  );
}
