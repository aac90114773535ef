/*
 * Offers a collider's bounds as a reserved area through the IUIService for as long as the
 * component is enabled; RepositionToResizeCam reads it there.
 */
namespace Corvel.UI.Components;

/// <summary>The place under a collider is taken: repositioned objects keep out of it.</summary>
public class SafeAreaScreenSpaceReservation : Component, IScreenSpaceReservation
{
    [Authored]
    string _id = "";

    [Authored]
    Collider? _collider;

    Area? _areaRect;

    public virtual string ID => _id;
    public virtual Area Area
    {
        get
        {
            if (_collider == null)
                return default;
            // Measured at the first request and kept, so later moves of the collider do not change
            // it. Without a collider nothing is kept, and one set later is still measured.
            if (_areaRect is null)
            {
                var bounds = _collider.Bounds;
                _areaRect = new Area(bounds.Min.X, bounds.Min.Y, bounds.Size.X, bounds.Size.Y);
            }
            return _areaRect.Value;
        }
    }

    protected override void OnEnabled() => CoreServices.Get<IUIService>()?.Add(this);

    protected override void OnDisabled() => CoreServices.Get<IUIService>()?.Remove(this);
}
