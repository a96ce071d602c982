/** A JPEG that ends after its header, which is all that the server reads. */
export const testPicture = (width = 8, height = 8) => {
  const frame = [0xff, 0xc0, 0, 11, 8, height >> 8, height & 255, width >> 8, width & 255, 1, 1, 0x11, 0];
  const bytes = Buffer.from([0xff, 0xd8, 0xff, 0xe0, 0, 6, 1, 2, 3, 4, 0xff, ...frame, 0xff, 0xd9]);
  return `data:image/jpeg;base64,${Buffer.concat([bytes, Buffer.alloc(8)]).toString('base64')}`;
};
