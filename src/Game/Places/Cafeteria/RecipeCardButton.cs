using Corvel.QZB.Inputs;

namespace Corvel.QZB;

/// <summary>A dish on the counter. After its tap nothing else answers until the scene is left.</summary>
public class RecipeCardButton : UIButton
{
    public string m_RecipeName = "";
    public UIButton? m_CloseButton;
    InputLock? _lock;

    public List<CorvelSprite> SpritesToFade => m_CloseButton == null ? [] : m_CloseButton.GetAllInChildren<CorvelSprite>(true);

    protected override void OnWake()
    {
        base.OnWake();
        _lock = new InputLock(m_RecipeName + "_RecipeCardButton");
    }

    public override void OnButtonFire()
    {
        base.OnButtonFire();
        _lock?.IsOn = true;
    }

    /// <summary>For a card whose recipe did not open after all.</summary>
    public void ReleaseInput() => _lock?.IsOn = false;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ReleaseInput();
    }
}
