namespace Tovan.Engine.Sound;

/// <summary>One wave inside an event, once or in a loop, with what its loudness, pitch and brightness follow.</summary>
/// <param name="GlideSeconds">How long the loudness takes to follow a parameter.</param>
public sealed record SoundLayer(Wave Wave, bool IsLoop, SoundControl Gain, SoundControl Pitch, SoundControl CutoffHz, float GlideSeconds);
