import createIconSet from '@expo/vector-icons/createIconSet';
import font from 'eva-icons/style/fonts/Eva-Icons.ttf';
import glyphs from './evaGlyphs.json';

export default createIconSet(glyphs, 'EvaIcons', font);
