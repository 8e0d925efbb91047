/*
 * Checks how files laid in an `updates` folder reach the players of running servers. Put writes
 * such a file, Ask takes a package list straight from the servers' content, and Garage asks over
 * HTTP which cars the player is shown. The version text tells the outcome: it starts with `1.0.0-`
 * once an update is taken and with `1.0.0 ` while the installed content stands. Order counts, as a
 * written file shows in the garage only after the version has been asked for.
 */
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
    /// <summary>
    /// Must be missing from the installed table, or the look into the garage before the update
    /// would already find it.
    /// </summary>
    private const int NewCar = 1999;
    private const string Cars = "tables/car_configs.json";

    /// <summary>
    /// xUnit builds a new instance for each case, so no case sees another's accounts or updates.
    /// </summary>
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
        // A JsonNode has one parent at most, so adding ridge itself again would throw. The clone
        // carries the price of 70 along.
        JsonNode other = ridge.DeepClone();
        other["id"] = NewCar;
        cars.Add(other);
        Put(Cars, cars.ToJsonString());
        Assert.DoesNotContain(NewCar, Garage());
        Assert.StartsWith("1.0.0-", Ask(".version"));
        Assert.Contains(NewCar, Garage());
        Assert.Contains(Cars, Ask(".json"));

        // Read before the purchase, since only the difference of 70 shows that the new price was
        // charged.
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
        // A good file beside the bad one: the empty list below shows that one unreadable file
        // holds back the whole update.
        Put("notes/road.txt", "new road");
        Put(path, text);
        Assert.StartsWith("1.0.0 ", Ask(".version"));
        Assert.EndsWith("\"Files\":[]}", Ask(".json"));
        Assert.Contains(Ridge, Garage());

        File.Delete(Path.Combine(_folder, "updates", path));
        Assert.StartsWith("1.0.0-", Ask(".version"));
    }

    [Theory]
    [InlineData(Cars, "\"price\": 0,", "\"price\": 10,")]       // no free car for new players
    [InlineData(Cars, "\"price\": 1500,", "\"price\": -5000,")] // would pay the buyer
    [InlineData(Cars, "Car/Car_03_View", "Car/Car_99_View")]
    [InlineData("match/rules.json", "\"RunningMs\": 320000", "\"RunningMs\": 0")]
    [InlineData("match/rules.json", "\"StandsMs\": 35000", "\"StandsMs\": 60000")] // the last race would cut off the last circle
    [InlineData("match/rules.json", "\"Modes\": [3],", "\"Modes\": [303],")]
    [InlineData("texts/game.txt", "Arabic [ar]", "French [fr]")]
    [InlineData("texts/game.txt", "", "", true)] // as some editors save it: every text would be its bare name
    public void What_would_leave_somebody_without_a_hall_a_race_or_his_coins_no_player_gets(string path, string text, string other, bool isUtf16 = false)
    {
        string installed = File.ReadAllText(Path.Combine(Assets.ContentFolder!, path));
        // Without this a changed installed file would make Replace do nothing, and the case would
        // test unchanged content.
        Assert.Contains(text, installed);
        // Replace throws on an empty search text, so the UTF-16 case passes the file whole and
        // differs in its encoding alone.
        Put(path, text == "" ? installed : installed.Replace(text, other), isUtf16 ? Encoding.Unicode : null);
        Assert.StartsWith("1.0.0 ", Ask(".version"));
        // The same file with one newline more is taken, so it was the changed text that was
        // refused.
        Put(path, installed + "\n");
        Assert.StartsWith("1.0.0-", Ask(".version"));
    }

    [Theory]
    [InlineData("ui/photo.jpeg")]
    [InlineData("ui/Photo.JPG")]
    [InlineData("ui/wave.gif")]
    [InlineData("ui/road.webp")]
    [InlineData(".DS_Store")] // some desktops leave it in each folder
    public void What_is_no_text_does_not_hold_up_an_update(string path)
    {
        Put("notes/road.txt", "new road");
        // Latin-1 writes one byte per character, here FF D8 FF 00, which is not valid UTF-8.
        Put(path, "\u00ff\u00d8\u00ff\0", Encoding.Latin1);
        Assert.StartsWith("1.0.0-", Ask(".version"));
        Assert.Contains(path, Ask(".json"));
    }

    [Theory]
    [InlineData("notes/road.TXT")]
    [InlineData("ui/road.svg")]
    public void A_text_in_another_encoding_holds_it_up(string path)
    {
        // In Latin-1 the sharp s is the single byte DF. UTF-8 would need a continuation byte after
        // it, but an `e` follows.
        Put(path, "stra\u00dfe", Encoding.Latin1);
        Assert.StartsWith("1.0.0 ", Ask(".version"));
    }

    [Fact]
    public void Servers_that_cannot_start_with_an_update_start_without_it()
    {
        // Written after the constructor, so only the second servers meet this file while starting.
        Put("tables/rank_level.json", "[]");
        using LocalServers others = QuickServers.Start(Path.Combine(_folder, "others.json"), updates: Path.Combine(_folder, "updates"));
        using WirePeer player = new(others, "device-2");
        player.SignIn();
        Assert.True(GameCatalogue.Owns(others.World.Accounts.Get(player.Uid), others.World.Catalogue.StarterCars.First()));
    }

    private string Ask(string list) => Encoding.UTF8.GetString(_servers.World.Content.Find("/content/linux/A/v1.0/DefaultPackage" + list)!);

    private IEnumerable<int> Garage() => _player.Call(HttpOperations.FetchCarGarageList, new FetchCarGarageListCs()).CarGarage.CarList.Keys;

    private void Put(string path, string text, Encoding? encoding = null)
    {
        string file = Path.Combine(_folder, "updates", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        // UTF-8 goes out without a byte order mark unless a case passes its own encoding;
        // Encoding.Unicode writes one.
        File.WriteAllText(file, text, encoding ?? new UTF8Encoding(false));
    }
}
