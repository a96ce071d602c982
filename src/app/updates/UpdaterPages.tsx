/*
 * Holds the pages of the updater, which keep no state of their own: they draw what they are given
 * and report presses through callbacks. The starter page tells how much there is to fetch, the
 * progress page names the current bundle, and the last one confirms. All of them are centred on a
 * screen by the shared container.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { OutdatedBundles } from '../../core/store';
import { Button } from '../../ui/kit/Button';
import { Screen } from '../../ui/kit/Screen';
import { Spinner } from '../../ui/kit/Spinner';
import { Text } from '../../ui/kit/Text';
import { View } from '../../ui/kit/View';

/**
 * All fields are optional: the heading falls back from `title` to `name` and then to a fixed word.
 */
export interface UpdateProgress {
  name?: string;
  title?: string;
  subtitle?: string;
  percent?: number;
}

const MEGABYTE = 1024 * 1024;
/**
 * Rounds to one decimal by scaling up before rounding: 1572864 bytes give 15, then 1.5. Sizes
 * under a twentieth of a megabyte come out as 0.
 */
const toMegabytes = (bytes: number) => Math.round((10 * bytes) / MEGABYTE) / 10;

export const UpdaterContainer = ({ children }: { children?: ReactNode }) => (
  <Screen>
    <View flex center>
      {children}
    </View>
  </Screen>
);

interface StarterProps {
  outdatedBundles: OutdatedBundles;
  onUpdate: () => void;
  onEnd: () => void;
}

export const UpdaterStarter = ({ outdatedBundles, onUpdate, onEnd }: StarterProps) => (
  <UpdaterContainer>
    <Text textAlign="center">
      {`Existem ${outdatedBundles.docsCount} atualizações (${toMegabytes(outdatedBundles.size)}MB).`}
    </Text>
    <Text textAlign="center">Deseja atualizar?</Text>
    <Button onPress={onUpdate} style={layout.apart}>
      Atualizar
    </Button>
    <Button appearance="ghost" status="danger" onPress={onEnd}>
      Cancelar
    </Button>
  </UpdaterContainer>
);

/**
 * The percentage is compared with undefined so that 0 is still shown as "0%". The subtitle is
 * turned into a boolean first, because an empty string left directly inside a View is an error in
 * React Native.
 */
export const UpdaterProgress = ({ progress }: { progress: UpdateProgress }) => (
  <UpdaterContainer>
    <Text category="h6">{progress.title ?? progress.name ?? 'Atualizando'}</Text>
    {!!progress.subtitle && <Text category="s1">{progress.subtitle}</Text>}
    <View style={layout.apart}>
      <Spinner />
    </View>
    {progress.percent !== undefined && <Text category="c1">{`${progress.percent}%`}</Text>}
  </UpdaterContainer>
);

export const UpdaterDone = ({ onEnd }: { onEnd: () => void }) => (
  <UpdaterContainer>
    <Text category="s1" textAlign="center">
      Atualização realizada com sucesso!
    </Text>
    <Button onPress={onEnd} style={layout.apart}>
      Concluir
    </Button>
  </UpdaterContainer>
);

const layout = StyleSheet.create({ apart: { marginVertical: 20 } });
