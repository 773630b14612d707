import { ZrtSkeletalBone } from '@vandrel/zarnet/react/skeletal-bone';

/** In the shape of an article. */
export const HelpCenterContentSkeletalLoader = () => (
  <div className="help-article-skeleton">
    {['l', 's', 's', 's', 'm', 's', 's'].map((size, index) => (
      <ZrtSkeletalBone key={index} data-size={size} />
    ))}
  </div>
);
