import './picture-editor.css';
import { cropToFile } from '@vandrel/zarnet/crop-to-file';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtImageCropper } from '@vandrel/zarnet/react/image-cropper';
import { useLayoutEffect, useRef, useState } from 'react';
import { useOwnText } from '../texts/texts';
import { type FileLimits, type FileRefusal, QelFilePicker } from './file-picker';
import { type KitProps, outerProps } from './kit-props';

export interface QelPictureEditorProps
  extends Omit<KitProps, 'children'>,
    Pick<FileLimits, 'accept' | 'maxSizeMb'> {
  /** Tells screen readers what the picture is. A text key, or the text itself. */
  label: string;
  /** The width of the edited picture, in pixels. */
  width?: number;
  height?: number;
  /** True if the portal shows the picture as a circle. */
  isRound?: boolean;
  /** Keeps transparent areas, such as around a logo. The file is then larger. */
  keepsTransparency?: boolean;
  /**
   * Uses the whole picture, so users don't select a part of it. It is scaled down if it is larger
   * than `width` or `height`.
   */
  isWhole?: boolean;
  /**
   * Called with the selected part and the original file. Both are undefined after the user has
   * removed the picture.
   */
  onChange(picture: File | undefined, from?: File): void;
  /** Called with the error text that is shown for a file. */
  onRefuse?(fault: FileRefusal): void;
}

/** Lets users pick a picture and select the part of it to use. At first, the middle is selected. */
export function QelPictureEditor({
  label,
  width = 320,
  height = 320,
  isRound,
  keepsTransparency,
  isWhole,
  accept = 'image/*',
  maxSizeMb,
  onChange,
  onRefuse,
  ...outer
}: QelPictureEditorProps) {
  const own = useOwnText();
  const [file, setFile] = useState<File>();
  const [isUnreadable, setIsUnreadable] = useState(false);
  const latest = useRef<File>(undefined);

  // JPEG files have no transparent areas.
  const typeFor = ({ type }: File) =>
    keepsTransparency && type !== 'image/jpeg' ? 'image/png' : 'image/jpeg';

  const take = async ([chosen]: readonly File[]) => {
    // Removes the earlier picture at once. Otherwise it could be saved while the new one is still
    // being read.
    if (latest.current) onChange(undefined);
    latest.current = chosen;
    setFile(undefined);
    setIsUnreadable(false);
    if (!chosen) return;
    const picture = await pictureIn(chosen, { width, height }, typeFor(chosen), isWhole);
    if (latest.current !== chosen) return;
    setFile(picture && (isWhole ? picture : chosen));
    setIsUnreadable(!picture);
    if (picture) onChange(picture, chosen);
    else onRefuse?.({ caption: own('qel.core.upload.noPicture'), message: '' });
  };
  return (
    <div {...outerProps('qel-picture-editor', outer)}>
      <QelFilePicker
        label={label}
        accept={accept}
        maxSizeMb={maxSizeMb}
        onFiles={take}
        onRemove={() => void take([])}
        onRefuse={onRefuse}
      />
      {isUnreadable && <ZrtFormError role="alert">{own('qel.core.upload.noPicture')}</ZrtFormError>}
      {file && isWhole && <Preview picture={file} />}
      {file && !isWhole && (
        <ZrtImageCropper
          file={file}
          cropWidth={width}
          cropHeight={height}
          circle={isRound}
          imageType={typeFor(file)}
          onZrtEventCropperCrop={({ detail }) => onChange(detail, file)}
        />
      )}
    </div>
  );
}

function Preview({ picture }: { picture: File }) {
  const image = useRef<HTMLImageElement>(null);
  useLayoutEffect(() => {
    const address = URL.createObjectURL(picture);
    image.current!.src = address;
    return () => URL.revokeObjectURL(address);
  }, [picture]);
  return <img ref={image} alt="" />;
}

interface Size {
  width: number;
  height: number;
}

/** Returns the whole picture or its middle part, or undefined if the file isn't a picture. */
async function pictureIn(
  file: File,
  size: Size,
  type: string,
  isWhole = false,
): Promise<File | undefined> {
  const picture = await createImageBitmap(file).catch(() => undefined);
  if (!picture) return undefined;
  const whole = { x: 0, y: 0, width: picture.width, height: picture.height };
  const result = isWhole
    ? cropToFile(picture, whole, scaledDown(picture, size), file.name, type)
    : cropToFile(picture, middlePart(picture, size), size, file.name, type);
  picture.close();
  return result;
}

/**
 * Returns the size of the picture after it was made to fit into `limit`. A smaller picture keeps
 * its size.
 */
function scaledDown({ width, height }: Size, limit: Size): Size {
  const scale = Math.max(width / limit.width, height / limit.height, 1);
  return {
    width: Math.max(1, Math.round(width / scale)),
    height: Math.max(1, Math.round(height / scale)),
  };
}

/** Returns the largest part in the middle of the picture that has the proportions of `size`. */
function middlePart(picture: Size, size: Size) {
  const scale = Math.min(picture.width / size.width, picture.height / size.height);
  const width = size.width * scale;
  const height = size.height * scale;
  return { x: (picture.width - width) / 2, y: (picture.height - height) / 2, width, height };
}
