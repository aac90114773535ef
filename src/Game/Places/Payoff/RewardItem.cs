namespace Corvel.QZB;

/// <summary>The picture of something won, from wherever its picture is kept.</summary>
public class RewardItem : Component
{
    [Authored]
    public sealed class CustomAtlasRewardItem
    {
        public string RewardName = "";
        public string SpriteName = "";
    }

    [Authored]
    public sealed class CustomAtlasData
    {
        public CorvelSpriteAtlasData? Atlas;
        public float Scale = 1;
        public CustomAtlasRewardItem[] Items = [];
    }

    [Authored]
    CorvelSpriteAtlasData[] _rewardAtlases = [];

    [Authored]
    CustomAtlasData[] _customRewardAtlases = [];

    [Authored]
    CorvelSprite? _sprite;

    public void Setup(string reward)
    {
        if (_sprite == null)
            return;
        foreach (var atlas in _rewardAtlases)
        {
            if (atlas.IdOf(reward) < 0)
                continue;
            _sprite.SwitchCollectionAndSprite(atlas, reward);
            return;
        }
        foreach (var data in _customRewardAtlases)
        foreach (var item in data.Items)
        {
            if (item.RewardName != reward || data.Atlas == null)
                continue;
            Transform.LocalScale *= data.Scale;
            _sprite.SwitchCollectionAndSprite(data.Atlas, item.SpriteName);
        }
    }
}
