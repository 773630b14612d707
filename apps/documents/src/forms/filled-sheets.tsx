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
  /** The field that somebody is at, by its name. */
  currentFieldName?: string;
  onPageChange?(page: number): void;
  onZoomChange?(zoom: number, former: number): void;
}

/** The pages of a form, with what stands in its fields at this moment. Screen readers have the fields themselves. */
export function FilledSheets({ file, form, valueIn, currentFieldName, onPageChange, onZoomChange }: FilledSheetsProps) {
  return (
    <SheetsView isToRead file={file} sizes={form.pages} onPageChange={onPageChange} onZoomChange={onZoomChange}>
      {(layout) => (
        <div aria-hidden="true">
          {form.fields.map((field) => (
            <Written key={field.name} field={field} layout={layout} valueIn={valueIn} isCurrent={field.name === currentFieldName} />
          ))}
        </div>
      )}
    </SheetsView>
  );
}

interface WrittenProps extends Pick<FilledSheetsProps, 'valueIn'> {
  field: FormField;
  layout: Layout;
  isCurrent: boolean;
}

const usualSize = 12;

/** A long text is written smaller, as it will be in the file. */
function fit(box: HTMLElement): void {
  const text = box.firstElementChild as HTMLElement;
  const isCutOff = () => box.scrollWidth > box.clientWidth || box.scrollHeight > box.clientHeight;
  const shrink = (whiteSpace: string, least: number) => {
    Object.assign(text.style, { whiteSpace, fontSize: '' });
    for (let share = 0.9; share > least && isCutOff(); share *= 0.9) text.style.fontSize = `${share}em`;
    return !isCutOff();
  };
  // A long answer in a place for a short one breaks, rather than becoming too small to read.
  if (!shrink('', 0.5)) shrink('pre-wrap', 0.1);
}

/** In one of its places: of a group each option has its own. */
function saidIn({ kind, options, places, name, isReadOnly }: FormField, value: string, at: number): string {
  if (kind === 'Btn') return value ? '✓' : '';
  // What somebody has signed is part of the page.
  if (kind === 'Sig') return isReadOnly ? '' : (places[at]!.data.name ?? name);
  const isGroup = options.length > 0 && options.length === places.length;
  return isGroup ? (value === options[at] ? '●' : '') : value.replaceAll('\n', ', ');
}

const Written = observer(function Written({ field, layout, valueIn, isCurrent }: WrittenProps) {
  const boxes = useRef<(HTMLDivElement | null)[]>([]);
  useLayoutEffect(() => {
    // On a phone the fields stand above the pages: there nothing may slip away below a finger.
    const [first] = boxes.current;
    const isBeside = first && getComputedStyle(first.closest('.forms-desk')!).gridTemplateColumns.includes(' ');
    if (isCurrent && isBeside) first.scrollIntoView({ block: 'nearest' });
  }, [isCurrent]);
  useLayoutEffect(() => {
    for (const box of boxes.current) if (box?.textContent) fit(box);
  });
  const { kind, isMultiline } = field;
  const value = valueIn(field);
  if (kind === 'other') return null;
  return field.places.map(({ id, box, data }, at) => {
    const { x, y, width, height } = layout.placeOf(box);
    const size = Number(data.textSize) || usualSize;
    const said = saidIn(field, value, at);
    return (
      <div
        key={id}
        ref={(box) => {
          boxes.current[at] = box;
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
        <span>{said}</span>
      </div>
    );
  });
});
