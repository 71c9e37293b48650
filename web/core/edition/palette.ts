/** Colours that the colour pickers offer, row by row. */
export const colorPalette: readonly string[] = (
  '#fff381 #f9c073 #ee87a4 #ec5869 #ab6d58 #af7892 #7a6fac #5ec5ed #73bb81 #a1d179 #7ec8c7 #9b8d50 #ffffff #000000 ' +
  '#fff9c7 #ffed00 #b4a400 #726a00 #fde0bb #f29400 #a86804 #6b4307 #f7c8d4 #e3006a #9f004b #68002f #f399a3 #e2001a ' +
  '#9d0d15 #660d0e #d3b3a5 #7d1f1f #581715 #390d0b #d6bcc8 #80215c #5b1742 #3a0829 #bcb5d7 #172983 #2F3065 #0c073d ' +
  '#bce4f7 #009ee0 #006f9f #004667 #c1dec2 #009036 #006729 #004419 #c4e2ab #89c657 #608b3d #405c29 #c6e5e3 #00a2a3 ' +
  '#007273 #00494a #ededed #dcdcdc #c8c8c8 #b5b5b5 #7d7d7d #707070 #535353 #303030'
).split(' ');
