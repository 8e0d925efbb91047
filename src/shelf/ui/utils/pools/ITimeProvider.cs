namespace QaviFramework;

/// <summary>A time in whole steps, such as a frame number.</summary>
public interface ITimeProvider
{
    int Time { get; }
}
