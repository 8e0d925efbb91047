using System.Numerics;

namespace Vantorra.Logic.Tutorial;

/// <summary>Where a duel began, where it ends and where both drivers are, all at height 0.</summary>
public record struct PkData(Vector3 startPos, Vector3 endPos, Vector3 playerPos, Vector3 aiPos);
