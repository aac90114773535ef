/*
 * Counts whole average months or years, cutting fractions: 59 days give 1 month.
 */
namespace Corvel.Extensions;

public static class TimeSpanExtensions
{
    public static int GetTotalMonths(this TimeSpan timeSpan) => (int)(timeSpan.TotalDays / 30.436875f);

    public static int GetTotalYears(this TimeSpan timeSpan) => (int)(timeSpan.TotalDays / 365.2425f);
}
