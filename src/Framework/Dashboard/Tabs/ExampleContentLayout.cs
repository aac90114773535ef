/*
 * Tells ExampleContentTab which rect its elements go under.
 */
namespace Corvel.Debugging.Dashboard.Example;

public sealed class ExampleContentLayout : Component
{
    [Authored]
    WidgetRect? _contentParent;

    public WidgetRect? ContentParent => _contentParent;
}
