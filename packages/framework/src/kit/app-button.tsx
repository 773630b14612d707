import { isOffered, turnedTo } from '../global-state/global-state';
import { openFrom } from '../way-back/way-back';
import { QelButton, type QelButtonProps } from './button';

export interface QelAppButtonProps extends Omit<QelButtonProps, 'onClick'> {
  /** The id of the application. */
  app: string;
  /** What this page is called, for the way back to it: a key or a ready text. */
  from: string;
  /** What it opens with. */
  context?: object;
  /** For this company alone. Left out, for those that are chosen. */
  caid?: string;
}

/** Opens another application, which leads back here. There is none for whoever can't open that. */
export function QelAppButton({ app, from, context, caid, ...button }: QelAppButtonProps) {
  if (!isOffered(app)) return null;
  return <QelButton {...button} onClick={() => openFrom(from, { app, ...(caid && turnedTo(caid)) }, context)} />;
}
