using Corvel.UI.Components.Text;

namespace Corvel.QZB;

/// <summary>A paragraph whose further lines are indented. A word is bold wherever it carries the mark.</summary>
public class SharingTextArea : TextArea
{
    const int LINE_BREAK_TAB_SIZE = 40;

    protected override float GetLineBreakIndentation() => LINE_BREAK_TAB_SIZE;

    protected override bool TakeBoldMark(ref string word)
    {
        int at = word.IndexOf(BoldMark);
        if (at >= 0)
            word = word.Remove(at, 1);
        return at >= 0;
    }
}
