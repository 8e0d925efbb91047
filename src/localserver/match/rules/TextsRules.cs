namespace Tovan.LocalServer;

/// <summary>How much players may send each other, in characters or bytes.</summary>
internal sealed class TextsRules
{
    public required int LongestAction { get; init; }
    public required int LongestData { get; init; }
    public required int LongestPayload { get; init; }
    public required int EmojiMs { get; init; }
}
