namespace QZB;

/// <summary>Chooses one band of a strip of colours.</summary>
public interface IColorRampSelector
{
    int RampIndex { get; }
    void Select(int index);
    void SetToDefault();
}
