/*
 * Reports the box's area to the UI service under a key. The area is registered on enabling, or on
 * a later frame if the service, key or box was not there yet, and OnFrame then keeps it in step
 * with the box. _isInService remembers the registration, so adding and removing can be called
 * repeatedly.
 */
namespace Corvel.QZB.UI;

/// <summary>Keeps a part of the screen free of what others place there.</summary>
public class UIOccupyArea : Component, IScreenSpaceReservation
{
    /// <summary>
    /// Compared with squared lengths, so it stands for a difference of 0.00001.
    /// </summary>
    const float SamePlace = 1e-10f;

    [Authored]
    FlatBox? _occupyArea;

    [Authored]
    string _occupyAreaKey = "";

    Area _occupyAreaRect;
    bool _isInService;

    public Area Area => _occupyAreaRect;
    public string ID => _occupyAreaKey;
    static UIService? Service => CoreServices.Get<IUIService>() as UIService;

    public string OccupyAreaKey
    {
        set
        {
            // The old registration goes first, while ID still gives the old key; after the change
            // the service would be asked to remove a name it was never given.
            RemoveOccupyArea();
            _occupyAreaKey = value;
            if (IsRunning)
                PlugIntoService();
        }
    }

    protected override void OnEnabled() => PlugIntoService();

    protected override void OnDisabled() => RemoveOccupyArea();

    public void PlugIntoService()
    {
        if (_isInService || _occupyAreaKey.Length == 0 || _occupyArea == null || Service is not { } service)
            return;
        var center = _occupyArea.Bounds.Center;
        // Area starts from its corner: centre (4, 3) with size (2, 2) gives corner (3, 2).
        _occupyAreaRect = new Area(new Vector2(center.X, center.Y) - _occupyArea.Size / 2, _occupyArea.Size);
        service.Add(this);
        _isInService = true;
    }

    /// <summary>Also when the box is gone already: a name that stays taken would keep the next one out.</summary>
    public void RemoveOccupyArea()
    {
        if (_isInService)
            Service?.Remove(this);
        _isInService = false;
    }

    protected override void OnFrame()
    {
        PlugIntoService();
        if (!_isInService || _occupyArea == null || Service is not { } service)
            return;
        var center = new Vector2(_occupyArea.Bounds.Center.X, _occupyArea.Bounds.Center.Y);
        var (away, grown) = (_occupyAreaRect.Center - center, _occupyAreaRect.Size - _occupyArea.Size);
        bool moved = Vector2.Dot(away, away) >= SamePlace;
        bool resized = Vector2.Dot(grown, grown) >= SamePlace;
        if (!moved && !resized)
            return;
        if (moved)
            _occupyAreaRect.Center = center;
        if (resized)
            _occupyAreaRect.Size = _occupyArea.Size;
        // When the service reports that it could not refresh the area, it is added anew.
        if (!service.RefreshOccupiedSpace(this))
            service.Add(this);
    }
}
