namespace Corvel.Utilities;

public delegate void OnTimerDoneDelegate(Timer timer);
