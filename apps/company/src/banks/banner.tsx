import { autoIdProps } from '@vandrel/framework/auto-id';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { routingDirectoryUrl } from './settings';
import type { BankKey } from './texts/en';

const illustrations = {
  bank: 'quon-i-building-bank-01',
  pin: 'quon-i-location-locationpin-01',
} as const;

interface BankBannerProps {
  title: BankKey;
  illustration: keyof typeof illustrations;
  /** True to show a link to the public directory of routing numbers. */
  hasDirectory?: boolean;
}

export function BankBanner({ title, illustration, hasDirectory }: BankBannerProps) {
  const text = useText<BankKey>();
  const directory = hasDirectory && routingDirectoryUrl;
  return (
    <PictureBanner
      icon={illustrations[illustration]}
      title={title}
      text={directory ? 'systemBanks.bannerTitleText' : 'systemBanks.stageTitleText'}
    >
      {directory && (
        <a href={directory} target="_blank" rel="noreferrer" {...autoIdProps('link')}>
          {text('systemBanks.titleButtonText')}
        </a>
      )}
    </PictureBanner>
  );
}
