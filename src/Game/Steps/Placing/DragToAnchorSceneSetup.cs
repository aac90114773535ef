namespace Corvel.QZB;

public class DragToAnchorSceneSetup : SushiDragToAnchorSceneSetup
{
    [Authored]
    bool _showAllHints;

    [Authored]
    bool _sequentialDrag;

    /// <summary>All places are open at once.</summary>
    public bool ShowAllHints => _showAllHints;

    /// <summary>Only one piece can be taken at a time.</summary>
    public bool SequentialDrag => _sequentialDrag;
}
