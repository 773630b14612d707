import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import type { ReactNode } from 'react';
import { ids } from './ids';
import type { Key } from './texts/en';

type BannerName = {
  [K in Key]: K extends `taxes.payments.banner.${infer Name}.text` ? Name : never;
}[Key];

interface BannerProps {
  icon: string;
  /** The name of the banner, which is part of its text keys. */
  name: BannerName;
  /** Values for the placeholders in the texts. */
  args?: readonly string[];
  children?: ReactNode;
}

export function Banner({ icon, name, args = [], children }: BannerProps) {
  const text = useText<Key>();
  const id = `${ids.banner}.${name}`;
  return (
    <PictureBanner
      icon={icon}
      title={text(`taxes.payments.banner.${name}`, ...args)}
      text={text(`taxes.payments.banner.${name}.text`, ...args)}
      data-testid={id}
      partIds={{ picture: `${id}.illustration`, title: `${id}.caption`, text: `${id}.description` }}
    >
      {children}
    </PictureBanner>
  );
}
