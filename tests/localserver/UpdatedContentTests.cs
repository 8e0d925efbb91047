using System.Text;
using System.Text.Json.Nodes;
using Tovan.Engine;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Home;

namespace Tovan.LocalServer.Tests;

/// <summary>What the servers offer as an update, they go by themselves.</summary>
public sealed class UpdatedContentTests : IDisposable
{
    private const int Ridge = 1003;
    private const int NewCar = 1999;
    private const string Cars = "tables/car_configs.json";

    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly LocalServers _servers;
    private readonly WirePeer _player;

    public UpdatedContentTests()
    {
        _servers = QuickServers.Start(Path.Combine(_folder, "accounts.json"), updates: Path.Combine(_folder, "updates"));
        _player = new WirePeer(_servers, "device-1");
        _player.SignIn();
    }

    public void Dispose()
    {
        _player.Dispose();
        _servers.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void A_new_price_and_a_new_car_count_from_the_next_start_of_a_game()
    {
        Assert.EndsWith("\"Files\":[]}", Ask(".json"));
        JsonArray cars = JsonNode.Parse(File.ReadAllText(Path.Combine(Assets.ContentFolder!, Cars)))!.AsArray();
        JsonNode ridge = cars.First(static car => (int)car!["id"]! == Ridge)!;
        ridge["price"] = 70;
        JsonNode other = ridge.DeepClone();
        other["id"] = NewCar;
        cars.Add(other);
        Put(Cars, cars.ToJsonString());
        Assert.DoesNotContain(NewCar, Garage());
        Assert.StartsWith("1.0.0-", Ask(".version"));
        Assert.Contains(NewCar, Garage());
        Assert.Contains(Cars, Ask(".json"));

        long coins = _servers.World.Accounts.Get(_player.Uid).Extra.Coin;
        _player.Call(HttpOperations.BuyCarInGarage, new BuyCarInGarageCs { CarId = Ridge });
        Assert.Equal(coins - 70, _servers.World.Accounts.Get(_player.Uid).Extra.Coin);
    }

    [Theory]
    [InlineData(Cars, "[{ ")]
    [InlineData("match/rules.json", "{ \"Modes\": 3 }")]
    [InlineData("points/carpack.json", "{ \"car_pack_list\": 7 }")] // read when a match begins
    public void What_the_servers_cannot_read_no_player_gets(string path, string text)
    {
        Put("notes/road.txt", "new road");
        Put(path, text);
        Assert.StartsWith("1.0.0 ", Ask(".version"));
        Assert.EndsWith("\"Files\":[]}", Ask(".json"));
        Assert.Contains(Ridge, Garage());

        File.Delete(Path.Combine(_folder, "updates", path));
        Assert.StartsWith("1.0.0-", Ask(".version"));
    }

    private string Ask(string list) => Encoding.UTF8.GetString(_servers.World.Content.Find("/content/linux/A/v1.0/DefaultPackage" + list)!);

    private IEnumerable<int> Garage() => _player.Call(HttpOperations.FetchCarGarageList, new FetchCarGarageListCs()).CarGarage.CarList.Keys;

    private void Put(string path, string text)
    {
        string file = Path.Combine(_folder, "updates", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
