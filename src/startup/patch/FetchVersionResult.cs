namespace Tovan.Vantorra.Patch;

/// <summary>What the server says of the version that this client should run.</summary>
/// <param name="ResVersion">Names the folder of the content servers; empty for that of the application's own version.</param>
/// <param name="IsForceUpdate">This application is too old.</param>
public sealed record FetchVersionResult(string? ResVersion, bool IsForceUpdate, string? ResLink);
