namespace Tovan.Generator;

/// <summary>An event of a layout and the type of its argument, if it has one.</summary>
internal sealed record ScreenEvent(string Name, string? Argument)
{
    public string Type => Argument is null ? "UIEventP0" : $"UIEventP1<{Argument}>";

    public string Handle => Argument is null ? "UIEventHandleP0" : $"UIEventHandleP1<{Argument}>";

    public string Parameter => Argument is null ? "" : $"{Argument} value";
}
