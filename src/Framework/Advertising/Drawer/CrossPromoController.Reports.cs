/*
 * Reports the drawer's openings and closings to telemetry. TellOpening stores the reason and the
 * moment, and TellClosing reads both back for the duration and the open reason, so an opening has
 * to be told before its closing. No state changes here: callers tell first and call ChangeState
 * afterwards.
 */
using System.Globalization;
using Corvel.Analytics;

namespace Corvel.CorvelNetwork;

public sealed partial class CrossPromoController
{
    public enum eTelemetryOpenReason
    {
        automatic,
        player,
        startOpen,
    }

    public enum eTelemetryCloseReason
    {
        automatic,
        player,
    }

    eTelemetryOpenReason _openReason;
    DateTime _openTime;

    void TellOpening(eTelemetryOpenReason reason)
    {
        _openReason = reason;
        _openTime = Time.Clock.UtcNow;
        CorvelTelemetry.LogEvent(
            "DisplayCrossPromoDrawer",
            new()
            {
                ["location"] = CurrentLocationName,
                ["open_reason"] = reason.ToString(),
                ["nb_icon_displayed"] = Digits(_activeItems),
            }
        );
    }

    /// <summary>
    /// Reads CurrentState, so it has to run before ChangeState leaves SHOW.
    /// </summary>
    void TellClosingIfOpen(eTelemetryCloseReason reason)
    {
        if (CurrentState == eState.SHOW)
            TellClosing(reason);
    }

    /// <summary>
    /// Has to run before Hide, which empties _tappedApps. The duration is rounded to whole seconds:
    /// 12.4 seconds become "12".
    /// </summary>
    void TellClosing(eTelemetryCloseReason reason) =>
        CorvelTelemetry.LogEvent(
            "CloseCrossPromoDrawer",
            new()
            {
                ["location"] = CurrentLocationName,
                ["duration"] = Digits((int)Math.Round((Time.Clock.UtcNow - _openTime).TotalSeconds)),
                ["open_reason"] = _openReason.ToString(),
                ["close_reason"] = reason.ToString(),
                ["nb_icon_displayed"] = Digits(_activeItems),
                ["nb_icon_tapped"] = Digits(_tappedApps.Count),
            }
        );

    static string Digits(int number) => number.ToString(CultureInfo.InvariantCulture);
}
