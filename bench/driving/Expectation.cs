using System.Text.Json;
using Tovan.Engine;
using Tovan.Vantorra.Car;

namespace Tovan.Bench.Driving;

/// <summary>What players are told of a car, and so may expect of it.</summary>
/// <param name="Kind">0 light racer, 1 family car, 2 truck: which of three ranges holds for its handling.</param>
/// <param name="SecondsTo100">From rest.</param>
/// <param name="StoppingMetres">From 100 km/h.</param>
/// <param name="TopKmh">On asphalt.</param>
public sealed record Expectation(int Id, string Name, string Settings, int Kind, float SecondsTo100, float StoppingMetres, float TopKmh, float NitroKmh, float NitroSeconds)
{
    private const int Racing = 1;
    private const float BuggyKilograms = 1000;
    private const float TruckKilograms = 2400;

    /// <summary>Every car of the game, in the order of its table.</summary>
    public static IEnumerable<Expectation> ReadAll()
    {
        JsonElement[] nitros = [.. Table("tables/n2otable")];
        foreach (JsonElement car in Table("tables/car_configs"))
        {
            JsonElement nitro = nitros.First(n => n.GetProperty("id").GetInt32() == car.GetProperty("car_n2o_config_id_default").GetInt32());
            float kilograms = Number(car, "Weight");
            int kind = car.GetProperty("type").GetInt32() == Racing || kilograms < BuggyKilograms ? 0 : kilograms > TruckKilograms ? 2 : 1;
            yield return new Expectation(
                car.GetProperty("id").GetInt32(), car.GetProperty("car_name").GetString()!, car.GetProperty("car_parameter_path").GetString()!.Split('/')[^1], kind,
                Number(car, "Acceleration"), Number(car, "BrakingDistance"), Number(car, "car_speed"), Number(nitro, "N2O_SpeedMax"), Number(nitro, "N2O_Time"));
        }
    }

    public CarParameter LoadSettings() =>
        Assets.Load<CarParameter>("Assets/Vantorra/Configs/Car/V1/" + Settings) ?? throw new InvalidOperationException($"{Name} has no settings.");

    private static IEnumerable<JsonElement> Table(string location) => JsonDocument.Parse(Assets.ReadText(location)!).RootElement.EnumerateArray();

    private static float Number(JsonElement row, string name) =>
        row.GetProperty(name) is { ValueKind: JsonValueKind.String } text ? float.Parse(text.GetString()!) : row.GetProperty(name).GetSingle();
}
