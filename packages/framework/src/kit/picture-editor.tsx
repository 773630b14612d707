import './picture-editor.css';
import { cutOut } from '@vandrel/zarnet/cut-out';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtImageCropper } from '@vandrel/zarnet/react/image-cropper';
import { useRef, useState } from 'react';
import { useOwnText } from '../texts/texts';
import { QelFilePicker } from './file-picker';
import { type KitProps, outerProps } from './kit-props';

export interface QelPictureEditorProps extends Omit<KitProps, 'children'> {
  /** What the picture is, for a screen reader: a key or a ready text. */
  label: string;
  /** Of the result, in pixels. */
  width?: number;
  height?: number;
  /** It is shown round. */
  isRound?: boolean;
  /** What can be seen through stays so, as around a logo. It takes more room than a photo needs. */
  keepsTransparency?: boolean;
  /** With the part that is chosen; with nothing once the picture is taken off again. */
  onChange(picture: File | undefined): void;
}

/** A picture from a file, of which people choose the part that is shown. Until they do, it is the middle. */
export function QelPictureEditor({
  label,
  width = 320,
  height = 320,
  isRound,
  keepsTransparency,
  onChange,
  ...outer
}: QelPictureEditorProps) {
  const own = useOwnText();
  const [file, setFile] = useState<File>();
  const [isUnreadable, setIsUnreadable] = useState(false);
  const latest = useRef<File>(undefined);

  // A photo has nothing to see through.
  const typeFor = ({ type }: File) => (keepsTransparency && type !== 'image/jpeg' ? 'image/png' : 'image/jpeg');

  const take = async ([chosen]: readonly File[]) => {
    // At once, or the former picture could be saved while the new one is still being read.
    if (latest.current) onChange(undefined);
    latest.current = chosen;
    setFile(undefined);
    setIsUnreadable(false);
    if (!chosen) return;
    const middle = await middleOf(chosen, width, height, typeFor(chosen));
    if (latest.current !== chosen) return;
    setFile(middle && chosen);
    setIsUnreadable(!middle);
    if (middle) onChange(middle);
  };
  return (
    <div {...outerProps('qel-picture-editor', outer)}>
      <QelFilePicker label={label} accept="image/*" onFiles={take} onRemove={() => void take([])} />
      {isUnreadable && <ZrtFormError role="alert">{own('qel.core.upload.wrongKind')}</ZrtFormError>}
      {file && (
        <ZrtImageCropper
          file={file}
          cropWidth={width}
          cropHeight={height}
          circle={isRound}
          imageType={typeFor(file)}
          onZrtEventCropperCrop={({ detail }) => onChange(detail)}
        />
      )}
    </div>
  );
}

/** Nothing for what is no picture. */
async function middleOf(file: File, width: number, height: number, type: string): Promise<File | undefined> {
  const picture = await createImageBitmap(file).catch(() => undefined);
  if (!picture) return undefined;
  const scale = Math.min(picture.width / width, picture.height / height);
  const box = { width: width * scale, height: height * scale };
  const middle = { x: (picture.width - box.width) / 2, y: (picture.height - box.height) / 2, ...box };
  const cut = cutOut(picture, middle, { width, height }, file.name, type);
  picture.close();
  return cut;
}
