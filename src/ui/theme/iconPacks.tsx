// All packs need it. Here it comes with the page, as the sign-in has icons too.
import '@expo/vector-icons/createIconSet';
import { unloadAsync } from 'expo-font';
import once from 'lodash/once';
import { createContext, type ReactElement, type ReactNode, useContext, useEffect, useState } from 'react';
import { type StyleProp, type TextProps, type TextStyle, View } from 'react-native';
import { persist } from '../../core/persist';

/** The published icon fonts beside the kit's own. */
export const ICONS = {
  AntDesign: 'AntDesign',
  EvilIcons: 'EvilIcons',
  Feather: 'Feather',
  FontAwesome: 'FontAwesome',
  Fontisto: 'Fontisto',
  Foundation: 'Foundation',
  Ionicons: 'Ionicons',
  MaterialIcons: 'MaterialIcons',
  MaterialCommunityIcons: 'MaterialCommunityIcons',
  Octicons: 'Octicons',
  Zocial: 'Zocial',
  SimpleLineIcons: 'SimpleLineIcons',
} as const;

const KIT_ICONS = 'eva';

type GlyphProps = Omit<TextProps, 'style'> & {
  name: never;
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
};
type Glyph = React.ComponentType<GlyphProps>;

type Load = () => Promise<{ default: unknown }>;

/** With the font's file, whose failure the icons themselves would neither catch nor mend. */
const withFont = async (family: Load) => {
  const found = await family();
  const icons = found.default as { loadFont(): Promise<void>; getFontFamily(): string };
  try {
    await icons.loadFont();
  } catch (error) {
    // A browser does not fetch a lost font again for the same rule; one that is merely slow is still on its way.
    if ((error as Partial<Error>).name === 'NetworkError') await unloadAsync(icons.getFontFamily());
    throw error;
  }
  return found;
};

interface Family {
  /** Draws its icons; absent until the font has come. */
  Glyph?: Glyph;
  fetch(): Promise<void>;
}

const load = (source: Load) => {
  const family: Family = {
    fetch: once(async () => {
      const found = await persist(() => withFont(source));
      family.Glyph = found.default as Glyph;
    }),
  };
  return family;
};

// Each family is a font of up to a megabyte: it is fetched when its first icon is drawn.
const FAMILIES: Record<string, Family> = {
  AntDesign: load(() => import('@expo/vector-icons/AntDesign')),
  EvilIcons: load(() => import('@expo/vector-icons/EvilIcons')),
  Feather: load(() => import('@expo/vector-icons/Feather')),
  FontAwesome: load(() => import('@expo/vector-icons/FontAwesome')),
  Fontisto: load(() => import('@expo/vector-icons/Fontisto')),
  Foundation: load(() => import('@expo/vector-icons/Foundation')),
  Ionicons: load(() => import('@expo/vector-icons/Ionicons')),
  MaterialIcons: load(() => import('@expo/vector-icons/MaterialIcons')),
  MaterialCommunityIcons: load(() => import('@expo/vector-icons/MaterialCommunityIcons')),
  Octicons: load(() => import('@expo/vector-icons/Octicons')),
  Zocial: load(() => import('@expo/vector-icons/Zocial')),
  SimpleLineIcons: load(() => import('@expo/vector-icons/SimpleLineIcons')),
  [KIT_ICONS]: load(() => import('./evaIcons')),
};

export interface IconElementProps extends Omit<TextProps, 'style'> {
  size?: number;
  width?: number;
  height?: number;
  fill?: string;
  style?: StyleProp<TextStyle>;
}
export interface IconProvider {
  toReactElement(props: IconElementProps): ReactElement;
}
export interface IconPack {
  name: string;
  icons: Record<string, IconProvider | undefined>;
}

/**
 * Draws anew when the font has come. Behind a boundary of the library's an icon would come a good while after it: on a phone
 * the button that closes a page stood empty for more than a second.
 */
const useFamily = (name: string) => {
  const family = FAMILIES[name];
  const [arrived, setArrived] = useState(family?.Glyph && family);
  useEffect(() => {
    if (!family || family === arrived) return;
    let isShown = true;
    void family.fetch().then(() => isShown && setArrived(family));
    return () => {
      isShown = false;
    };
  }, [family, arrived]);
  return family;
};

function IconElement({
  family,
  name,
  width,
  height,
  size = height,
  fill,
  ...rest
}: IconElementProps & { family: string; name: string }) {
  const Glyph = useFamily(family)?.Glyph;
  if (!Glyph) return <View style={{ width: width ?? size, height: size }} />;
  return <Glyph name={name as never} size={size} color={fill} selectable={false} aria-hidden {...rest} />;
}

/** Every name is accepted: the font draws what it has. */
const createIconPack = (family: string): IconPack => ({
  name: family,
  icons: new Proxy<IconPack['icons']>(
    {},
    {
      get: (_, name) =>
        typeof name !== 'string' || name === 'toJSON' || name.startsWith('$$')
          ? undefined
          : {
              toReactElement: (props: IconElementProps) => (
                <IconElement family={family} name={name} {...props} />
              ),
            },
    },
  ),
});

const createIconPacks = () => [...Object.values(ICONS), KIT_ICONS].map(createIconPack);

export const useIcons = () => useState(createIconPacks)[0];

const IconContext = createContext<IconPack[]>([createIconPack(KIT_ICONS)]);

export function IconRegistry({ icons, children }: { icons?: IconPack[]; children?: ReactNode }) {
  const inherited = useContext(IconContext);
  return <IconContext.Provider value={icons ?? inherited}>{children}</IconContext.Provider>;
}

export const useIconProvider = (name: string, pack: string = KIT_ICONS) =>
  useContext(IconContext).find(one => one.name === pack)?.icons[name];
