/*
 * Shows the finished plate with its hints and enters the tray in the save list. Undo hides the
 * plate again.
 */
using Corvel.QZB.Steps;

namespace Corvel;

/// <summary>The plate with its places.</summary>
[Authored]
public class SushiCompleteStep : IStep
{
    [Authored]
    SceneObject? _completeSushiContent;

    [Authored]
    SushiDisplay? _sushiDisplay;

    /// <summary>
    /// Keeps a child who goes back and finishes again from adding the same entry twice.
    /// </summary>
    bool _isSaved;

    public void OnBegin()
    {
        _completeSushiContent.Live?.Active = true;
        _sushiDisplay.Live?.StartHintDisplay();
        if (!_isSaved)
            RecipeManager.Instance.AddToSaveItemList("SushiTray", "PayoffStep");
        _isSaved = true;
    }

    public void OnEnd() { }

    public void Undo() => _completeSushiContent.Live?.Active = false;
}
