using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>What holds for every car alike.</summary>
public sealed class CarStaticData : DataAsset
{
    public const string Location = "Assets/Vantorra/Configs/Car/CarStaticData.asset";

    private static CarStaticData? s_instance;

    /// <summary>Which way throttle and brake tip a flying car.</summary>
    public Dir dir_WS = Dir.Forward;

    /// <summary>Kilograms of the lightest and the heaviest car, for the ranges below.</summary>
    public Vector2 mass_Range = new(400, 5000);

    public Vector2 tMin_Range = new(0.5f, 0.2f);
    public Vector2 tMax_Range = new(1, 0.5f);
    public Vector2 vtMid_VRange = new(15, 15);
    public Vector2 vtMid_TRange = new(0.75f, 0.35f);

    /// <summary>Seconds before the touch-down from which on a press of the throttle counts.</summary>
    public float n2AcceFallGround_BeforeTime = 0.2f;

    public float n2AcceFallGround_BehindTime = 0.3f;
    public float n2AcceFallGround_DecisionTime = 1;

    /// <summary>Seconds that one, two … rolls add to the landing nitro.</summary>
    public float[] AcrobaticsGradeForLengthenTime = [];

    /// <summary>Metres above the ground that count as flying.</summary>
    public float flySkyEffectiveDis = 4;

    /// <summary>Degrees between car and ground at a landing where the grades S, A, B and C begin, and where C ends.</summary>
    public float[] FallGroundGrade = [];

    public enum Dir
    {
        Reverse = -1,
        Nil = 0,
        Forward = 1,
    }

    public static CarStaticData Instance => s_instance ? s_instance : s_instance = Assets.Load<CarStaticData>(Location) ?? new CarStaticData();

    /// <summary>How fast a car of this mass sinks into soft ground: shortest and longest seconds, and the speed with the seconds in between.</summary>
    public (Vector2 Seconds, Vector2 Middle) GetTVT(float mass)
    {
        float t = MathEx.InverseLerp(mass_Range.X, mass_Range.Y, mass);
        return (new Vector2(At(tMin_Range), At(tMax_Range)), new Vector2(At(vtMid_VRange), At(vtMid_TRange)));

        float At(Vector2 range) => MathEx.Lerp(range.X, range.Y, t);
    }
}
