import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { SaveBtnState } from './payroll-entry-view-component-mixin';
import type { Key } from './texts/en';

interface SaveButtonProps {
  autoidPrefix?: string;
  saveButtonState: SaveBtnState | undefined;
  onSave(): void;
}

const looks = {
  enableSaveState: { text: 'payroll.entry.save', autoid: 'saveChecks.state.enable' },
  progressSaveState: { text: 'payroll.entry.saving', autoid: 'saveChecks.state.progress' },
  successSaveState: { text: 'payroll.entry.saved', autoid: 'saveChecks.state.success' },
} as const satisfies Record<SaveBtnState, { text: Key; autoid: string }>;

/** One button throughout, so that the focus stays where it was while its checks are saved. */
export function PayrollSaveButton({ autoidPrefix = 'vandrel.app.payroll.payrollEntry', saveButtonState, onSave }: SaveButtonProps) {
  const translate = useText<Key>();
  const { text, autoid } = looks[saveButtonState ?? 'enableSaveState'];
  return (
    <ZrtButton
      data-vndlautoid={`${autoidPrefix}.${autoid}`}
      aria-disabled={saveButtonState === undefined || saveButtonState === 'successSaveState' || undefined}
      aria-busy={saveButtonState === 'progressSaveState' || undefined}
      onClick={onSave}
    >
      {saveButtonState === 'successSaveState' && <QelIcon name="check" />}
      {translate(text)}
    </ZrtButton>
  );
}
