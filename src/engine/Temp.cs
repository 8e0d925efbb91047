// Stands in until the real Rotations arrive in src/engine/maths: delete this file then.
using System.Numerics;
namespace Tovan.Engine.Maths { public static class Rotations { public static Quaternion Normalise(Quaternion q)=>q; public static Vector3 ToEuler(Quaternion q)=>default; public static Quaternion FromEuler(Vector3 e)=>default; public static Quaternion LookRotation(Vector3 f, Vector3 u)=>default; } }
