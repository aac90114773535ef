namespace Corvel.QZB;

/// <summary>The card behind a thing in the tray. It stays there when the thing is taken out.</summary>
public class TrayCard : Component;
