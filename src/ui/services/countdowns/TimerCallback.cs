namespace QaviFramework;

/// <summary>Seconds left, seconds gone, seconds in all.</summary>
public delegate void TimerCallback(double residueTime, double elapseTime, double totalTime);
