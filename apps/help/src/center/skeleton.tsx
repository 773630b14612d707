import { ZrtSkeletalBone } from '@vandrel/zarnet/react/skeletal-bone';

export const HelpCenterContentSkeletalLoader = () => (
  <div className="help-article-skeleton">
    {['l', 's', 's', 's', 'm', 's', 's'].map((size, index) => (
      <ZrtSkeletalBone key={index} data-size={size} />
    ))}
  </div>
);
