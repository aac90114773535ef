namespace Corvel.TouchInput;

public enum BaseTouchableState
{
    IsActive,
    IsDeactive,
}

/// <summary>What buttons, switches and sliders have in common.</summary>
public abstract class BaseTouchable : Subject
{
    /// <summary>Whether a finger has hold of it or could take hold; a fired or cancelled one rests until its next press.</summary>
    public BaseTouchableState State;

    [Authored]
    bool _isActive = true;

    [Authored]
    int GroupKey = -1;

    [Authored]
    int ObjKey = -1;

    bool _isTouchLocked;
    bool ActiveStateOverride;

    public virtual bool IsActive
    {
        get => _isActive;
        set => _isActive = value;
    }
    public bool IsTouchLocked
    {
        get => _isTouchLocked;
        set => _isTouchLocked = value;
    }
    public bool IsActiveStateOverride => ActiveStateOverride;

    public virtual void SetActive(bool isActive)
    {
        if (!ActiveStateOverride)
            _isActive = isActive;
    }

    public void SetActiveStateOverride(bool isOverride) => ActiveStateOverride = isOverride;

    public void SetObjKey(int key) => ObjKey = key;

    public int GetObjKey() => ObjKey;

    public void SetGroupKey(int key) => GroupKey = key;

    public int GetGroupKey() => GroupKey;
}
