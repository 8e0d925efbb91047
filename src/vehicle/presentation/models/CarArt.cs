using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Car.Models;

namespace Tovan.Vantorra.Car;

/// <summary>The meshes of the car models, by level and part. They are cut from the models' recipes when somebody asks for them.</summary>
public static class CarArt
{
    public const string Folder = "Assets/Vantorra/Art/Car/";

    public static CarModel? ModelOf(int number) => Assets.Load<CarModel>($"cars/View/Car_{number:00}/Car_{number:00}");

    public static string LocationOf(int number, int level, string part) =>
        level == 0 ? $"{Folder}{number}/SM_Car_{number}_{part}.mesh" : $"{Folder}{number}_LOD{level}/SM_Car_{number}_LOD{level}_{part}.mesh";

    /// <summary>Makes the locations known. Call it again after another folder became the content.</summary>
    public static void Offer() => Assets.ProvideFolder(Folder, Find);

    /// <summary>Wheels are parts as well, named after their corners: FL, FR, ML… BR.</summary>
    internal static string WheelName(CarModel model, int wheel) => (wheel < 2 ? "F" : wheel < model.Wheels.Count - 2 ? "M" : "B") + (wheel % 2 == 0 ? "L" : "R");

    private static Func<EngineObject?>? Find(string path)
    {
        // 1_LOD2/SM_Car_1_LOD2_Body.mesh
        string[] folder = path.Split('/')[0].Split("_LOD");
        int level = 0;
        if (!int.TryParse(folder[0], out int number) || (folder.Length > 1 && !int.TryParse(folder[1], out level)) || ModelOf(number) is not { } model || level >= model.Levels.Count)
        {
            return null;
        }

        string part = Path.GetFileNameWithoutExtension(path).Split('_')[^1];
        return () => Cut(model, level, part, Path.GetFileNameWithoutExtension(path));
    }

    private static Mesh Cut(CarModel model, int level, string part, string name)
    {
        for (int i = 0; i < model.Wheels.Count; i++)
        {
            if (WheelName(model, i) == part)
            {
                Mesh wheel = model.Wheels[i].Mesh;
                return Named(level == 0 ? new Mesh(wheel.Vertices, wheel.Indices) : wheel.Coarser[level - 1], name);
            }
        }

        // What is part of the body in this level has no mesh of its own.
        return Named(model.Levels[level].GetValueOrDefault(part) ?? new Mesh(), name);
    }

    private static Mesh Named(Mesh mesh, string name)
    {
        mesh.Name = name;
        return mesh;
    }
}
