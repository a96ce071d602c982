/*
 * Offers a phone's newest photos, its camera and its library, and hands the choice to
 * `onImageSelected`. Each opening asks for the photo permission first and then loads the items; a
 * refusal or a failure answers with an empty selection. A tapped photo is handed on directly,
 * while camera and library share a wrapper that shows loading and passes errors on.
 */
import { useEffect, useState } from 'react';
import { FlatList } from 'react-native';
import photosDrawing from '../../../common/assets/images/empty/photos.png';
import { IMAGE_SELECTOR_SOURCES } from '../../core/clientConstants';
import { catchUnknownError, unknownError } from '../../core/errors';
import { useTranslation } from '../../i18n';
import type { PickedPicture } from '../../platform/contracts';
import { photoLibrary } from '../../platform/photoLibrary';
import { picturePicker } from '../../platform/picturePicker';
import { DataHandlerView } from '../data-handler';
import { Button } from '../kit/Button';
import { View } from '../kit/View';
import { Handle, PadContainer } from '../modal/PadContainer';
import { PadHeader } from './PadHeader';
import type { ImageSelectorPadProps } from './padProps';
import { askToChangeSettings } from './photoAccess';
import { OpenCameraButton, SelectableImage } from './tiles';

/**
 * Stands in the list among the pictures, so drawing and keys have to tell this string from an item
 * with a `uri`.
 */
const CAMERA_ITEM = 'CAMERA_ITEM';
const COLUMNS = 3;
/** With the camera's tile they fill four rows. */
const NEWEST = 11;
/** Milliseconds that the pad takes to leave. */
const LEAVING = 300;

type Item = typeof CAMERA_ITEM | PickedPicture;

/** A phone's pad: its newest photos, the camera and the system's own library. */
export function ImageSelectorPad({ visible, onImageSelected }: ImageSelectorPadProps) {
  const { t } = useTranslation();
  // Kept between openings: after one that was allowed, the pad shows at once the next time, while
  // the permission is asked for again.
  const [isAllowed, setIsAllowed] = useState(false);
  const [isLoading, setIsLoading] = useState(false);
  const [items, setItems] = useState<Item[]>([]);
  // Width and height basis of a tile, known once the pad is laid out: a width of 390 gives 390 / 3
  // = 130. Until then it is 0.
  const [cell, setCell] = useState(0);

  useEffect(() => {
    if (!visible) {
      // The photos stay while the pad leaves. If it opens again within that time, the cleanup
      // stops the timer, which would otherwise empty the list during the new opening.
      const timer = setTimeout(() => setItems([]), LEAVING);
      return () => clearTimeout(timer);
    }
    // Belongs to this one opening. It is checked after each wait, so that an answer arriving after
    // closing neither changes the state nor selects anything.
    let isCurrent = true;
    const load = async () => {
      const hasPermission = await photoLibrary.hasPhotoLibraryPermission();
      if (!isCurrent) return;
      setIsAllowed(hasPermission);
      if (!hasPermission) {
        askToChangeSettings('photos');
        // The pad was not shown or is now hidden, so nobody could dismiss it; the empty selection
        // lets `ImageSelector` settle its request.
        onImageSelected({});
        return;
      }
      setIsLoading(true);
      const photos = await photoLibrary.getNewest(NEWEST);
      if (!isCurrent) return;
      // Without photos the camera's tile is left out too: the list is then really empty, and the
      // empty state offers the camera through `refetch`.
      setItems(photos.length > 0 ? [CAMERA_ITEM, ...photos] : []);
      setIsLoading(false);
    };
    load().catch(error => {
      if (!isCurrent) return;
      setIsLoading(false);
      onImageSelected({});
      unknownError(error, 'ImageSelectorPad getPhotos');
    });
    return () => {
      isCurrent = false;
    };
    // oxlint-disable-next-line react/exhaustive-deps -- once for each opening
  }, [visible]);

  const pickWith = (pick: () => Promise<PickedPicture | undefined>) => async () => {
    setIsLoading(true);
    try {
      const image = await pick();
      // Leaving the camera or library without a picture selects nothing, so the pad stays open for
      // another choice.
      if (image) onImageSelected({ image, from: IMAGE_SELECTOR_SOURCES.CAMERA_ROLL });
    } finally {
      setIsLoading(false);
    }
  };
  const openWith = (pick: () => Promise<PickedPicture | undefined>) => () =>
    void pickWith(pick)().catch(catchUnknownError('ImageSelectorPad'));
  // A refusal has already answered with an empty selection; returning undefined keeps `pickWith`
  // from answering a second time.
  const openCamera = openWith(async () => {
    if (await picturePicker.hasCameraPermission()) return picturePicker.takePicture();
    askToChangeSettings('camera');
    onImageSelected({});
    return undefined;
  });

  const drawItem = ({ item }: { item: Item }) =>
    item === CAMERA_ITEM ? (
      <OpenCameraButton size={cell} onPress={openCamera} />
    ) : (
      <SelectableImage
        uri={item.uri}
        size={cell}
        onPress={() => onImageSelected({ image: item, from: IMAGE_SELECTOR_SOURCES.PHOTO_LIBRARY })}
      />
    );

  return (
    <PadContainer
      visible={visible && isAllowed}
      onDismiss={() => onImageSelected({})}
      accessibilityLabel={t('client:imageSelector.photosCamera')}
    >
      <Handle />
      <View
        style={{ height: 400 }}
        onLayout={({ nativeEvent }) => setCell(nativeEvent.layout.width / COLUMNS)}
      >
        <PadHeader>
          <Button
            size="tiny"
            status="info"
            disabled={isLoading}
            onPress={openWith(picturePicker.pickPicture)}
          >
            {t('client:imageSelector.viewLibrary')}
          </Button>
        </PadHeader>
        <DataHandlerView
          data={items}
          loading={isLoading}
          alwaysShowLoading
          refetch={openCamera}
          customProps={{
            loadingText: t('shared:common.loading'),
            emptyDrawing: photosDrawing,
            emptyTitle: t('client:imageSelector.emptyTitle'),
            emptyText: t('client:imageSelector.emptyText'),
            retryButtonText: t('client:imageSelector.takePicture'),
          }}
        >
          <FlatList
            data={items}
            numColumns={COLUMNS}
            renderItem={drawItem}
            keyExtractor={item => (item === CAMERA_ITEM ? item : item.uri)}
          />
        </DataHandlerView>
      </View>
    </PadContainer>
  );
}
