namespace Corvel.AgeGates;

/// <summary>The question in front of another game, in four pieces.</summary>
public class ExitGateTitleText : Component
{
    const string AppNamePlace = "[APP_NAME]";

    [Authored]
    WidgetText? _firstPart;

    [Authored]
    WidgetText? _appName;

    [Authored]
    WidgetText? _middlePart;

    [Authored]
    WidgetText? _endPart;

    public void SetText(string firstPart, string appName, string middlePart, string endPart)
    {
        foreach (
            var (place, text) in ((WidgetText?, string)[])
                [
                    (_appName, appName),
                    (_endPart, endPart),
                    (_firstPart, firstPart.Replace(AppNamePlace, appName)),
                    (_middlePart, middlePart),
                ]
        )
            place.Live?.Text = text;
    }
}
