import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';

interface CopyHeaderProps {
  /** The title itself, not a text key. */
  title: string;
  back: { text: Key; open(): void };
  children?: ReactNode;
}

export const CopyHeader = ({ title, back, children }: CopyHeaderProps) => (
  <QelUnifiedHeader
    titleKey={title}
    breadcrumb={<QelBackLink otherwise={{ title: back.text, open: back.open }} />}
    information={children}
  />
);
