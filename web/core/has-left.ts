/** Whether what is dragged has left the whole element, not only gone from one of its parts to another. */
export const hasLeft = ({ currentTarget, relatedTarget }: DragEvent): boolean =>
  !(relatedTarget instanceof Node && (currentTarget as Node).contains(relatedTarget));
