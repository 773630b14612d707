import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { ZrtButton as ZrtButtonElement } from '@vandrel/zarnet/button';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { Ref } from 'react';
import type { SaveBtnState } from './payroll-entry-view-component-mixin';
import type { Key } from './texts/en';

interface SaveButtonProps {
  ref?: Ref<ZrtButtonElement>;
  autoidPrefix?: string;
  saveButtonState: SaveBtnState | undefined;
  onSave(isByKeyboard: boolean): void;
}

const looks = {
  enableSaveState: { text: 'payroll.entry.save', autoid: 'saveChecks.state.enable' },
  progressSaveState: { text: 'payroll.entry.saving', autoid: 'saveChecks.state.progress' },
  successSaveState: { text: 'payroll.entry.saved', autoid: 'saveChecks.state.success' },
} as const satisfies Record<SaveBtnState, { text: Key; autoid: string }>;

/**
 * The save button. It stays the same element in all states, so that it keeps the focus while checks
 * are saved.
 */
export function PayrollSaveButton({
  ref,
  autoidPrefix = 'vandrel.app.payroll.payrollEntry',
  saveButtonState,
  onSave,
}: SaveButtonProps) {
  const translate = useText<Key>();
  const { text, autoid } = looks[saveButtonState ?? 'enableSaveState'];
  const hasNothingToSave = saveButtonState === undefined || saveButtonState === 'successSaveState';
  return (
    <ZrtButton
      ref={ref}
      data-vndlautoid={`${autoidPrefix}.${autoid}`}
      aria-disabled={hasNothingToSave || undefined}
      aria-busy={saveButtonState === 'progressSaveState' || undefined}
      // `detail` is the number of clicks. The keyboard has none.
      onClick={({ detail }) => onSave(detail === 0)}
    >
      {saveButtonState === 'successSaveState' && <QelIcon name="check" />}
      {translate(text)}
    </ZrtButton>
  );
}
