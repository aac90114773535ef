using Corvel.Cameras;
using Corvel.TouchInput;

namespace Corvel.UI.Components;

/// <summary>A knob between two ends; tells its observers its value.</summary>
public class UISlider : SubjectObserver, ITouchable
{
    public UIButton? MinButton;
    public Transform? MinBound;
    public float MinValue;
    public UIButton? MaxButton;
    public Transform? MaxBound;
    public float MaxValue = 1;
    public float ValueVelocity = 0.4f;
    public Transform? Slider;
    public TouchPriority TouchPriority = TouchPriority.Interface6;
    public bool SwallowsTouches = true;
    public Camera? Camera;
    public float InitialRatio = 0.5f;
    public bool IsHorizontal = true;
    public bool UseMultiTouches = true;
    protected TouchableComponent? TouchableComponent;
    protected Vector3 MinLocalPosition;
    protected Vector3 MaxLocalPosition;
    protected float DistanceBetweenMinMax;
    float _ratio = 0.5f;
    float _currentValue = 0.5f;

    public float Ratio
    {
        get => _ratio;
        set => SetRatio(value);
    }
    public float CurrentValue
    {
        get => _currentValue;
        set => SetRatio(MaxValue == MinValue ? _ratio : (value - MinValue) / (MaxValue - MinValue));
    }

    float Along(Vector3 v) => IsHorizontal ? v.X : v.Y;

    protected override void OnWake()
    {
        TouchableComponent = new TouchableComponent(this, SwallowsTouches);
        TouchableComponent.RegisterTouchComponent(TouchPriority);
        TouchableComponent.TouchHandler.HandleMultipleTouch = UseMultiTouches;
        TouchableComponent.TouchHandler.KeepsFirstTouch = true;
        if (Camera == null)
            Camera = CameraManager.Instance.GUICamera;
        if (MinButton != null && MaxButton != null)
        {
            MinButton.ButtonDownResponse += StepDown;
            MaxButton.ButtonDownResponse += StepUp;
            SubjectsList.Add(MinButton);
            SubjectsList.Add(MaxButton);
        }
        if (MinBound != null)
            MinLocalPosition = Transform.ToLocal(MinBound.Position);
        if (MaxBound != null)
            MaxLocalPosition = Transform.ToLocal(MaxBound.Position);
        DistanceBetweenMinMax = MathF.Abs(Along(MinLocalPosition) - Along(MaxLocalPosition));
        SetRatio(InitialRatio);
    }

    void StepDown() => SetRatio(_ratio - ValueVelocity * Time.Delta);

    void StepUp() => SetRatio(_ratio + ValueVelocity * Time.Delta);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        MinButton.Live?.ButtonDownResponse -= StepDown;
        MaxButton.Live?.ButtonDownResponse -= StepUp;
    }

    public virtual void SetRatio(float ratio)
    {
        _ratio = ratio < 0 ? 0 : MathF.Min(ratio, 1);
        _currentValue = MinValue + _ratio * (MaxValue - MinValue);
        if (Slider != null)
        {
            float along = Along(MinLocalPosition) + _ratio * (Along(MaxLocalPosition) - Along(MinLocalPosition));
            float depth = Slider.LocalPosition.Z;
            Slider.Position = Transform.ToWorld(IsHorizontal ? new Vector3(along, 0, depth) : new Vector3(0, along, depth));
        }
        NotifyObservers(_currentValue);
    }

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        UpdateRatio(evt);
        return true;
    }

    public virtual void OnTouchMoved(TouchEvent evt) => UpdateRatio(evt);

    public virtual void OnTouchEnded(TouchEvent evt) { }

    public virtual void UpdateRatio(TouchEvent evt)
    {
        if (Camera == null || DistanceBetweenMinMax == 0)
            return;
        var point = Transform.ToLocal(Camera.ScreenToWorld(new Vector3(evt.Position.X, evt.Position.Y, 0)));
        SetRatio(Along(point - MinLocalPosition) / DistanceBetweenMinMax);
    }
}
