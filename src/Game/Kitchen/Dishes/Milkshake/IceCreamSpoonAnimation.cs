/*
 * Drops a row of scoops into the bowl, each with a move, a resize and a turn that share one delay
 * and one duration. OnAddAnimationStarted sets up all the tweens at once, and Arrived is called as
 * each scoop lands. The first landing invokes m_OnAddAnimationStarted, and the last one lets
 * StartNextAnimation through.
 */
namespace Corvel.QZB;

/// <summary>Scoops, one after the other.</summary>
public class IceCreamSpoonAnimation : GenericDropIngredientAnimation
{
    [Authored]
    float _delayBetweenAssetAnimations = 0.5f;

    [Authored]
    float _dropDuration = 1;

    [Authored]
    float _extraSpinAmount = 360;

    [Authored]
    List<SceneObject> _assets = [];

    [Authored]
    List<Transform> _assetTransforms = [];

    [Authored]
    Vector3 _targetPositionOffset;

    /// <summary>Down there a ball is farther away.</summary>
    [Authored]
    float _sizeInBowl = 1;

    [Authored]
    SoundClip? _iceCreamFallBegin;

    [Authored]
    SoundClip? _landingSFX;

    Vector3 _targetPosition;
    bool _isAnimationCompleted;

    protected override void OnAddAnimationStarted()
    {
        if (m_AddAnimationName.Length > 0)
            PlayAnimationClip(m_AddAnimationName);
        float bowlSize = m_Bowl == null ? 1 : m_Bowl.Transform.WorldScale.X;
        // Worked out once and then kept. X and Y of the offset grow with the bowl, while Z is
        // taken as authored.
        if (_targetPosition == default)
            _targetPosition = BottomOfBowl + (_targetPositionOffset * bowlSize).WithZ(_targetPositionOffset.Z);
        for (int i = 0; i < _assets.Count; i++)
        {
            // The callback needs its own copy: the loop variable is shared, and would equal
            // _assets.Count by the time a scoop lands.
            int index = i;
            var scoop = _assets[i].Transform;
            scoop.Owner.MoveUnder(Owner);
            // Scoops beyond the end of _assetTransforms land on the target itself.
            var place = i < _assetTransforms.Count ? _assetTransforms[i] : null;
            Tweens
                .Move(scoop, _targetPosition + (place?.LocalPosition ?? default), _dropDuration)
                .Ease(Ease.Linear)
                .Delay(i * _delayBetweenAssetAnimations)
                .With(scoop)
                .Done(() => Arrived(index));
            // Dividing by the present world scale gives the wanted size in the world: local 2 at
            // world 4, with 1 wanted, ends at local 0.5.
            Tweens
                .Scale(scoop, (scoop.LocalScale * (_sizeInBowl * bowlSize / scoop.WorldScale.X)).WithZ(1), _dropDuration)
                .Ease(Ease.Linear)
                .Delay(i * _delayBetweenAssetAnimations)
                .With(scoop);
            Tweens
                .TurnLocally(scoop, (place?.LocalEuler ?? default) + new Vector3(0, 0, _extraSpinAmount), _dropDuration, true)
                .Ease(Ease.Linear)
                .Delay(i * _delayBetweenAssetAnimations)
                .With(scoop);
        }
        AudioManager.Instance?.PlaySFX(_iceCreamFallBegin);
    }

    void Arrived(int index)
    {
        AudioManager.Instance?.PlaySFX(_landingSFX);
        _isAnimationCompleted |= index == _assets.Count - 1;
        if (index == 0)
            m_OnAddAnimationStarted?.Invoke();
    }

    public override void StartNextAnimation()
    {
        if (_isAnimationCompleted)
            base.StartNextAnimation();
    }
}
