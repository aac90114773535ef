namespace Corvel.QZB;

public class FormPattySceneSetup : SceneSetup
{
    [Authored]
    Transform? _pattyPressAnchor;

    [Authored]
    CorvelSprite? _pattySprite;

    [Authored]
    string _roundPattySpriteName = "";

    [Authored]
    string[] _squashedPattySpriteNames = [];

    [Authored]
    float _pattyTop;

    [Authored]
    float _pattyFlat;
    public Transform? PattyPressAnchor => _pattyPressAnchor;
    public CorvelSprite? PattySprite => _pattySprite;
    public string RoundPattySpriteName => _roundPattySpriteName;

    /// <summary>What the meat looks like with the press at a height; none while it is not touched.</summary>
    public string? Squashed(float press)
    {
        int state = (int)((_pattyTop - press) / (_pattyTop - _pattyFlat) * _squashedPattySpriteNames.Length);
        return press > _pattyTop || _squashedPattySpriteNames.Length == 0
            ? null
            : _squashedPattySpriteNames[Math.Min(state, _squashedPattySpriteNames.Length - 1)];
    }
}
