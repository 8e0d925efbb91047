namespace Tovan.Engine.Picture;

/// <summary>How a shader is built for a quality level: chosen once, so that no pixel pays for what is off.</summary>
/// <param name="GradesInside">The picture is made in bytes, and each shader ends with the grading.</param>
/// <param name="ShadowTaps">0, 1 or 4 looks into the shadow map.</param>
/// <param name="IsDepthOnly">Only depth is wanted: for shadows.</param>
/// <param name="HasEffects">Graphics of the interface are blurred, bevelled or covered.</param>
/// <param name="IsSameSize">Each pixel has its own in the picture that is read: nothing is filtered or sharpened on the way.</param>
/// <param name="OnlyKind">The interface draws plain rectangles of this kind and no others.</param>
/// <param name="HasPrints">The ground reads tyre prints from a picture.</param>
/// <param name="Opens">What stands between the camera and its subject is left out.</param>
/// <param name="Ground">How the ground's shader sees a patch.</param>
public readonly record struct ShaderVariant(bool GradesInside, int ShadowTaps, bool IsDepthOnly = false, bool HasEffects = false, bool IsSameSize = false, int? OnlyKind = null, bool HasPrints = false, bool Opens = false, GroundLook Ground = GroundLook.Near);
