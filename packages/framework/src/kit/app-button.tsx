import { companyProposal, isAppAvailable } from '../global-state/global-state';
import { openAppWithTrail } from '../way-back/way-back';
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
  if (!isAppAvailable(app)) return null;
  return <QelButton {...button} onClick={() => openAppWithTrail(from, { app, ...(caid && companyProposal(caid)) }, context)} />;
}
