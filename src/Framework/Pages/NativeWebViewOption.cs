/*
 * Carries one setting or callback for opening a page, as a type and an untyped value; the factory
 * methods pair them and OptionAs reads the value back.
 */
namespace Corvel.WebViews;

/// <summary>
/// The callbacks must stay first, with PageLoadedCallback the last of them:
/// NativeWebViewManager.Register takes each type up to that one for a callback.
/// </summary>
public enum NativeWebViewOptionType
{
    CloseCallback,
    TimeoutCallback,
    PageLoadedCallback,
    Javascript,
    IsScrollable,
    IsZoomable,
}

/// <summary>A wish for one showing of a page.</summary>
public sealed class NativeWebViewOption
{
    public NativeWebViewOptionType OptionType { get; init; }
    public object? OptionValue { get; init; }

    public static implicit operator NativeWebViewOptionType(NativeWebViewOption option) => option.OptionType;

    static NativeWebViewOption Make(NativeWebViewOptionType type, object? value) => new() { OptionType = type, OptionValue = value };

    public static NativeWebViewOption OnClose(Action callback) => Make(NativeWebViewOptionType.CloseCallback, callback);

    public static NativeWebViewOption OnTimeout(Action callback) => Make(NativeWebViewOptionType.TimeoutCallback, callback);

    public static NativeWebViewOption OnPageLoad(Action callback) => Make(NativeWebViewOptionType.PageLoadedCallback, callback);

    public static NativeWebViewOption Javascript(string source) => Make(NativeWebViewOptionType.Javascript, source);

    public static NativeWebViewOption SetScrollable(bool isScrollable) => Make(NativeWebViewOptionType.IsScrollable, isScrollable);

    public static NativeWebViewOption SetZoomable(bool isZoomable) => Make(NativeWebViewOptionType.IsZoomable, isZoomable);

    /// <summary>
    /// Null gives the default, so false for bool. A value of another type is converted without
    /// regard to the user's language: "true" or 1 read as bool gives true. What cannot be converted
    /// throws.
    /// </summary>
    public T? OptionAs<T>() =>
        OptionValue is null ? default
        : OptionValue is T value ? value
        : (T)Convert.ChangeType(OptionValue, typeof(T), System.Globalization.CultureInfo.InvariantCulture);
}
