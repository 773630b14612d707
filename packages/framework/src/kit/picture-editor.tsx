import './picture-editor.css';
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
  /** With the part that is chosen; with nothing once the picture is taken off again. */
  onChange(picture: File | undefined): void;
}

/** A picture from a file, of which people choose the part that is shown. Until they do, it is the middle. */
export function QelPictureEditor({ label, width = 320, height = 320, isRound, onChange, ...outer }: QelPictureEditorProps) {
  const own = useOwnText();
  const [file, setFile] = useState<File>();
  const [isUnreadable, setIsUnreadable] = useState(false);
  const latest = useRef<File>(undefined);

  const take = async ([chosen]: readonly File[]) => {
    latest.current = chosen;
    setFile(undefined);
    setIsUnreadable(false);
    const middle = chosen && (await middleOf(chosen, width, height));
    if (latest.current !== chosen) return;
    setFile(middle && chosen);
    setIsUnreadable(chosen !== undefined && !middle);
    onChange(middle);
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
          onZrtEventCropperCrop={({ detail }) => onChange(detail)}
        />
      )}
    </div>
  );
}

/** Nothing for what is no picture. */
async function middleOf(file: File, width: number, height: number): Promise<File | undefined> {
  const picture = await createImageBitmap(file).catch(() => undefined);
  if (!picture) return undefined;
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d')!;
  // JPEG knows no transparency, and would show black there.
  context.fillStyle = '#fff';
  context.fillRect(0, 0, width, height);
  const scale = Math.max(width / picture.width, height / picture.height);
  const drawn = { width: picture.width * scale, height: picture.height * scale };
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, (width - drawn.width) / 2, (height - drawn.height) / 2, drawn.width, drawn.height);
  picture.close();
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', 0.9));
  return blob ? new File([blob], `${file.name.replace(/\.\w+$/, '')}.jpeg`, { type: blob.type }) : undefined;
}
