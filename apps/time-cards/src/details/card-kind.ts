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

/** In what the screens differ that show one time card after another. */
export interface CardKind {
  adjustments: AdjustmentsKind;
  /** In pixels: below that the days stand in a list. */
  minGridWidth: number;
  /** What of their rights somebody can use here. */
  rights(access: AccessTemplate): DetailsRights;
  /** None for whoever may see nothing of a card. */
  views(access: AccessTemplate): readonly DetailsView[];
  /** What can be done with days and entries. */
  tools(stage: CardStage, words: EntryTexts): EntryTools;
  approver(account: TimeAccount, access: AccessTemplate): Approver;
  /** What is done with all of a card. */
  Actions: ComponentType<{ stage: CardStage }>;
  /** Where a period lacks punches. */
  MissingPunches: ComponentType<{ stage: CardStage }>;
  /** Whose card can be opened: beside this one, or in a dialog where there is no room. Left out, there are filters and a plain list. */
  People?: ComponentType<{ stage: CardStage; onChosen?(): void }>;
  /** Follows how long things take. */
  measure?: DetailsHost['measure'];
  onPeriodChange?(from: ShownPeriod, to: ShownPeriod): void;
}
