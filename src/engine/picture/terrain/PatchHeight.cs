using System.Runtime.InteropServices;

namespace Tovan.Terrain;

/// <summary>The lowest and the highest sample of a patch.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 2)]
public readonly record struct PatchHeight(ushort Min, ushort Max);
