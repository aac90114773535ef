using System.Collections;
using Corvel.Cameras;
using Corvel.UI.Components;

namespace Corvel.Flow.LoadingScreens;

/// <summary>
/// In one room no curtain closes. At one place of it the last picture melts into the next, so that what stays is always in sight; to
/// another place the camera goes there, and what the next scene goes on with is carried along. Everywhere else this is the curtain.
/// </summary>
public class RoomLoadingScreen : AnimatedLoadingScreen
{
    const float MeltTime = 0.12f;
    const float WalkTime = 0.5f;
    const float LongestWait = 0.5f;
    const float Depth = 400; // behind tray and buttons, before the room
    const float InFront = 100;

    /// <summary>Only a change with this parameter stays in the room.</summary>
    [Authored]
    string _parameter = "";

    /// <summary>Stands between two places, so that nothing of one is seen in the other.</summary>
    [Authored]
    SceneObject? _post;

    /// <summary>A little less than it is drawn.</summary>
    [Authored]
    float _postWidth;

    SceneObject? _picture;
    readonly Companions _companions = new();
    TargetTexture? _texture;
    TargetTexture? _textureWithoutCompanions;
    Material? _look;
    Material? _fadingLook;
    Vector2 _from;

    static RoomPlace? Place => SceneObject.FindFirst<RoomPlace>();

    protected override void OnWake()
    {
        base.OnWake();
        DeactivateAfterLoading = false; // the next step begins on the way, and takes what goes along
    }

    protected override void StartShowSequence()
    {
        TakeDown();
        if (FlowParameters?.ContainsKey(_parameter) == true && Place is { m_IsLeftByCurtain: false } place)
        {
            _from = place.m_At;
            StartRoutine(ShowPicture());
        }
        else
            ShowCurtain();
    }

    void ShowCurtain() => base.StartShowSequence();

    /// <summary>Trays and buttons are not in the picture, so they slide out first.</summary>
    IEnumerator ShowPicture()
    {
        var panels = SceneObject.FindAll<UIPanel>();
        for (
            float waited = 0;
            waited < LongestWait && panels.Exists(static p => p is { IsDestroyed: false, IsMoving: true });
            waited += Time.UnscaledDelta
        )
            yield return null;
        if (TryHangPicture())
            OnShown();
        else
            ShowCurtain();
    }

    bool TryHangPicture()
    {
        if (CameraManager.Instance is not { GUICamera: { } gui, MainCamera: not null })
            return false;
        try
        {
            _texture = HungPicture.TakeScene();
            _companions.Find();
            if (_companions.AreThere)
            {
                _companions.Lift(Owner.Layer);
                _textureWithoutCompanions = HungPicture.TakeScene();
            }
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
            return false;
        }
        finally
        {
            _companions.PutDown();
        }
        _look = new Material { MainTexture = _texture };
        _picture = HungPicture.Hang("LastPicture", Owner.Parent, Owner.Layer, _look);
        HungPicture.Fit(_picture, gui, Depth);
        return true;
    }

    protected override void StartHideSequence()
    {
        if (_picture == null)
            base.StartHideSequence();
        else if ((Place?.m_At ?? _from) - _from is var way && way != default)
            Walk(way.X != 0 ? new Vector2(MathF.Sign(way.X), 0) : new Vector2(0, MathF.Sign(way.Y)));
        else
            StartRoutine(Melt());
    }

    /// <summary>The last picture melts into the next. No character moves meanwhile, or it would be seen twice.</summary>
    IEnumerator Melt()
    {
        yield return null; // what the new scene hides or moves when it starts has done so
        yield return HungPicture.WaitUntilSeen();
        Tweens
            .Fade(_look!, 0, MeltTime)
            .With(_picture!)
            .Done(() =>
            {
                TakeDown();
                OnHidden();
            });
    }

    /// <summary>The next step begins on the way: appliances appear only then.</summary>
    void Walk(Vector2 way)
    {
        var picture = _picture!.Transform;
        var camera = CameraManager.Instance.MainCamera!.Transform;
        TakeCompanionsAlong();
        var whole = new Vector3(way.X * (picture.LocalScale.X + _postWidth), way.Y * (picture.LocalScale.Y + _postWidth));
        _post.Live?.Active = true;
        _post.Live?.Transform.LocalAngle = way.X == 0 ? 90 : 0;
        void Go(float share)
        {
            picture.Position = (-share * whole).WithZ(Depth);
            camera.Position = ((share - 1) * whole).WithZ(camera.Position.Z);
            _post.Live?.Transform.Position = ((0.5f - share) * whole).WithZ(Depth - 1);
        }
        Go(0);
        float pause = _companions.AreLifted ? MeltTime : 0; // what is taken melts into its new look where it is
        Tweens.Value(0f, 1f, WalkTime, Go, _picture).Ease(Ease.InOutQuad).Delay(pause).Done(TakeDown);
        OnHidden();
    }

    void TakeCompanionsAlong()
    {
        if (_textureWithoutCompanions is null)
            return;
        _look!.MainTexture = _textureWithoutCompanions;
        _companions.Lift(Owner.Layer);
    }

    /// <summary>Whenever the new place takes something in this frame, it is in sight in the same.</summary>
    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (_companions.AreLifted)
            FadeTaken();
    }

    /// <summary>What is inside something else at the new place looks different there: the last picture melts into it.</summary>
    void FadeTaken()
    {
        if (!_companions.SetDownTaken(Owner.Layer) || _fadingLook is not null)
            return;
        _fadingLook = new Material { MainTexture = _texture };
        var fading = HungPicture.Hang("Taken", _picture, Owner.Layer, _fadingLook);
        fading.Transform.LocalPosition = new Vector3(0, 0, -Depth - InFront);
        Tweens.Fade(_fadingLook, 0, MeltTime).With(fading);
    }

    /// <summary>No clip of the curtain plays while the picture hangs.</summary>
    protected override bool PlayAnimation(string animationName) => _picture == null && base.PlayAnimation(animationName);

    /// <summary>Ends the change, also in the middle of the camera's way: the next step must not begin beside the room.</summary>
    void TakeDown()
    {
        StopAllRoutines();
        if (_picture == null)
            return;
        if (CameraManager.Present?.MainCamera is { IsDestroyed: false } camera)
            camera.Transform.Position = camera.Transform.Position.WithX(0).WithY(0);
        _companions.PutDown();
        _post.Live?.Active = false;
        Destroy(_picture);
        Destroy(_look);
        Destroy(_fadingLook);
        if (_texture is not null)
            TargetTexture.Return(_texture); // the next change of steps takes it again
        if (_textureWithoutCompanions is not null)
            TargetTexture.Return(_textureWithoutCompanions);
        _picture = null;
        _look = _fadingLook = null;
        _texture = _textureWithoutCompanions = null;
    }

    protected override void OnDestroyed()
    {
        TakeDown();
        base.OnDestroyed();
    }
}
