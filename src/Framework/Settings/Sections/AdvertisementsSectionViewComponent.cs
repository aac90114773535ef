using Corvel.Flow;

namespace Corvel.Settings.Sections;

/// <summary>Shows the row anew whenever its screen is back on top; the section's own rule comes after it.</summary>
public class AdvertisementsSectionViewComponent : ViewComponent
{
    [Authored]
    WidgetRect? _sectionContainer;

    public override void OnFocusGain() => _sectionContainer.Live?.Owner.Active = true;
}
