import type { FormField, PdfForm } from '@vandrel/pdf/write';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { isBlank } from './fill-form-controller';
import type { Layout } from './sheets';
import { SheetsView } from './sheets-view';

interface FilledSheetsProps {
  file: Uint8Array;
  form: PdfForm;
  valueIn(field: FormField): string;
  currentFieldName?: string;
  onPageChange?(page: number): void;
  onZoomChange?(zoom: number, former: number): void;
}

/**
 * Shows the pages of a form with the current values. They are hidden from screen readers, which
 * read the input fields instead.
 */
export function FilledSheets({
  file,
  form,
  valueIn,
  currentFieldName,
  onPageChange,
  onZoomChange,
}: FilledSheetsProps) {
  return (
    <SheetsView
      isToRead
      file={file}
      sizes={form.pages}
      onPageChange={onPageChange}
      onZoomChange={onZoomChange}
    >
      {(layout) => (
        <div aria-hidden="true">
          {form.fields.map((field) => (
            <FilledField
              key={field.name}
              field={field}
              layout={layout}
              valueIn={valueIn}
              isCurrent={field.name === currentFieldName}
            />
          ))}
        </div>
      )}
    </SheetsView>
  );
}

interface FilledFieldProps extends Pick<FilledSheetsProps, 'valueIn'> {
  field: FormField;
  layout: Layout;
  isCurrent: boolean;
}

const defaultTextSize = 12;

/** Makes a long text smaller until it fits into its field, as the saved file does. */
function fit(box: HTMLElement): void {
  const text = box.firstElementChild as HTMLElement;
  const isCutOff = () => box.scrollWidth > box.clientWidth || box.scrollHeight > box.clientHeight;
  const shrink = (whiteSpace: string, least: number) => {
    Object.assign(text.style, { whiteSpace, fontSize: '' });
    for (let share = 0.9; share > least && isCutOff(); share *= 0.9)
      text.style.fontSize = `${share}em`;
    return !isCutOff();
  };
  // If the text would become too small to read, it gets several lines instead.
  if (!shrink('', 0.5)) shrink('pre-wrap', 0.1);
}

/**
 * Returns the text for one place of a field. In a group of options, each option has its own place.
 */
function textIn(
  { kind, options, places, name, isReadOnly }: FormField,
  value: string,
  placeIndex: number,
): string {
  if (kind === 'Btn') return value ? '✓' : '';
  // A signature that exists is already part of the page's picture.
  if (kind === 'Sig') return isReadOnly ? '' : (places[placeIndex]!.data.name ?? name);
  const isGroup = options.length > 0 && options.length === places.length;
  if (isGroup) return value === options[placeIndex] ? '●' : '';
  return value.replaceAll('\n', ', ');
}

const FilledField = observer(function FilledField({
  field,
  layout,
  valueIn,
  isCurrent,
}: FilledFieldProps) {
  const boxes = useRef<(HTMLDivElement | null)[]>([]);
  useLayoutEffect(() => {
    // Only scrolls if the pages are beside the fields. On a phone they are below, so scrolling
    // would move the field that the user touches.
    const [first] = boxes.current;
    const isBeside =
      first && getComputedStyle(first.closest('.forms-desk')!).gridTemplateColumns.includes(' ');
    if (isCurrent && isBeside) first.scrollIntoView({ block: 'nearest' });
  }, [isCurrent]);
  useLayoutEffect(() => {
    for (const box of boxes.current) if (box?.textContent) fit(box);
  });
  const { kind, isMultiline } = field;
  const value = valueIn(field);
  if (kind === 'other') return null;
  return field.places.map(({ id, box, data }, index) => {
    const { x, y, width, height } = layout.placeOf(box);
    const size = Number(data.textSize) || defaultTextSize;
    return (
      <div
        key={id}
        ref={(box) => {
          boxes.current[index] = box;
        }}
        className="forms-written"
        data-kind={kind}
        data-current={isCurrent || undefined}
        data-missing={isBlank(field, value) || undefined}
        style={{
          left: x,
          top: y,
          width,
          height,
          fontSize: Math.min(size * layout.scaleOf(box.page), height * 0.75),
          color: data.hexColor,
          whiteSpace: isMultiline ? 'pre-wrap' : 'nowrap',
        }}
      >
        <span>{textIn(field, value, index)}</span>
      </div>
    );
  });
});
