/*
 * Edges are bits and corners join two: TopRight is 1 | 2 = 3.
 */
namespace Corvel.Downloads.Settings;

[Flags]
public enum AssetDownloaderEditorAnchor
{
    Center = 0,
    Top = 1,
    Right = 2,
    Bottom = 4,
    Left = 8,
    TopRight = Top | Right,
    TopLeft = Top | Left,
    BottomRight = Bottom | Right,
    BottomLeft = Bottom | Left,
}
