import type { TimeAccount } from '@vandrel/time/account';
import type { Approver } from '@vandrel/time/approval';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import type { AccessTemplate } from '@vandrel/time/records';
import type { ComponentType } from 'react';
import type { AdjustmentsKind } from '../pay-adjustments/adjustment-list';
import type { DetailsHost, DetailsView } from './details';
import type { DetailsRights } from './entry/card-context';
import type { EntryTexts, EntryTools } from './entry-tools';
import type { CardStage } from './stage-controller';

/** The differences between the screens that show one time card after another. */
export interface CardKind {
  adjustments: AdjustmentsKind;
  /** Below this width, in pixels, the days are shown as a list instead of a grid. */
  minGridWidth: number;
  /** Returns the rights that the user can use on this screen. */
  rights(access: AccessTemplate): DetailsRights;
  /** Empty if the user can't see any part of a card. */
  views(access: AccessTemplate): readonly DetailsView[];
  tools(stage: CardStage, words: EntryTexts): EntryTools;
  approver(account: TimeAccount, access: AccessTemplate): Approver;
  Actions: ComponentType<{ stage: CardStage }>;
  MissingPunches: ComponentType<{ stage: CardStage }>;
  /**
   * The list of employees, beside the card or in a dialog on narrow screens. Without it, the page
   * shows filters and a plain list.
   */
  People?: ComponentType<{ stage: CardStage; onChosen?(): void }>;
  measure?: DetailsHost['measure'];
  onPeriodChange?(from: ShownPeriod, to: ShownPeriod): void;
}
