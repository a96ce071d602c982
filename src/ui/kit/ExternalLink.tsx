import { memo } from 'react';
import { isWeb } from '../../core/env';
import { checkIsSafeAddress, openUrl } from '../../core/links';
import { useTheme } from '../theme/ThemeProvider';
import { type KitTextProps, Text } from './Text';

interface ExternalLinkProps extends KitTextProps {
  href: string;
  /** The browser window that it opens in. */
  target?: string;
}

/** An anchor in browsers, which open it themselves and offer their menu for it. */
export const ExternalLink = memo(function ExternalLink({
  href,
  target = '_blank',
  style,
  ...rest
}: ExternalLinkProps) {
  const { textInfoColor } = useTheme();
  const anchor = isWeb &&
    checkIsSafeAddress(href) && { href, hrefAttrs: { target, rel: 'noopener noreferrer' } };
  return (
    <Text
      accessibilityRole="link"
      onPress={isWeb ? undefined : () => void openUrl(href)}
      {...anchor}
      {...rest}
      style={[{ textDecorationLine: 'underline', color: textInfoColor }, style]}
    />
  );
});
ExternalLink.displayName = 'ExternalLink';
