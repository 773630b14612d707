/*
 * Draws the heading of a stage with an optional back button, description and actions. While
 * `isSkeleton` is true, a placeholder replaces title and description, but the back button and the
 * actions stay usable.
 */
import './stage-header.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtSkeletalBone } from '@vandrel/zarnet/react/skeletal-bone';
import type { ReactNode } from 'react';
import { i10n } from '../i10n/i10n';
import { SvgLineLeft } from './icons';

const en = { back: 'Navigate back', backFrom: 'Navigate back from {{title}} stage' };
/**
 * The type makes a missing translation a compile error.
 */
const es: typeof en = { back: 'Volver', backFrom: 'Volver desde {{title}}' };
const text = i10n<keyof typeof en>({ en, es });

export interface StageHeaderProps {
  headerTitle?: string;
  headerDescription?: ReactNode;
  /**
   * Without it, the button is still shown, but a click does nothing. The return value is ignored.
   */
  navigateBackFn?(): unknown;
  showNavigateBackButton?: boolean;
  /** True while the texts are loading. */
  isSkeleton?: boolean;
  /**
   * Prefix of the test ids, for example "stageHeader.backButton".
   */
  dataTestId?: string;
  /** The label of the back button. It replaces the default text. */
  ariaLabel?: string;
  actions?: ReactNode;
}

export function StageHeader({
  showNavigateBackButton = true,
  isSkeleton = false,
  headerTitle,
  headerDescription,
  navigateBackFn,
  dataTestId = 'stageHeader',
  ariaLabel,
  actions,
}: StageHeaderProps) {
  // The title "Taxes" gives "Navigate back from Taxes stage", and a missing or empty title gives
  // "Navigate back". An `ariaLabel` that isn't empty takes precedence over both.
  const backLabel = headerTitle ? text('backFrom', { title: headerTitle }) : text('back');
  return (
    <header className="quon-layout-macro-col-one quon-stage-header">
      {showNavigateBackButton && (
        <ZrtButton
          className="quon-stage-header-back"
          data-variant="compact-nobg"
          aria-label={ariaLabel || backLabel}
          data-testid={`${dataTestId}.backButton`}
          onClick={() => void navigateBackFn?.()}
        >
          <SvgLineLeft data-testid={`${dataTestId}.backIcon`} />
        </ZrtButton>
      )}
      {isSkeleton ? (
        <ZrtSkeletalBone data-size="s" data-variant="light" />
      ) : (
        <div>
          <h3 className="quon-heading-03">{headerTitle}</h3>
          {headerDescription && <p>{headerDescription}</p>}
        </div>
      )}
      {actions && <div>{actions}</div>}
    </header>
  );
}
