using Pb;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Global;
using VantorraV2.Http.PeripheralSystem.Home;
using VantorraV2.Http.PeripheralSystem.User;

namespace Tovan.LocalServer.Tests;

/// <summary>What the HTTP API lets in, answers and keeps.</summary>
public sealed class HttpApiTests
{
    private const int CarForSale = 1003;

    [Fact]
    public void Every_operation_is_answered_in_its_own_form()
    {
        using LocalServers servers = QuickServers.Start();
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        foreach (HttpOperation operation in HttpOperations.All.Except([HttpOperations.LoginGuest]))
        {
            (int code, string data) = player.Post(operation.Path, player.Form("{}"));
            MessageDescriptorOf(code, operation).Parser.ParseJson(data);
        }

        static Google.Protobuf.Reflection.MessageDescriptor MessageDescriptorOf(int code, HttpOperation operation) =>
            code == ReplyCodes.Success ? operation.Reply : ErrorSc.Descriptor;
    }

    [Fact]
    public void A_purchase_that_is_sent_again_is_charged_once()
    {
        using LocalServers servers = QuickServers.Start();
        using WirePeer player = new(servers, "device-1");
        long coins = player.SignIn().UserInfo.UserExtraInfo.Coin;
        WirePeer.Line lobby = player.OpenLobby();

        List<KeyValuePair<string, string>> purchase = player.Form(ProtoJson.Write(new BuyCarInGarageCs { CarId = CarForSale }));
        (int Code, string Data) bought = player.Post(HttpOperations.BuyCarInGarage.Path, purchase);
        Assert.Equal(ReplyCodes.Success, bought.Code);
        Assert.Equal(bought, player.Post(HttpOperations.BuyCarInGarage.Path, purchase));

        // Nor does it become another one by what somebody puts before its signed fields.
        Assert.Equal(bought, player.Post(HttpOperations.BuyCarInGarage.Path, [new("nonce", "another"), new("millisecond", ""), .. purchase]));

        long left = lobby.Hear(LobbyPushes.ItemChange).Items[0];
        Assert.InRange(left, 0, coins - 1);
        Assert.Equal(left, player.Call(HttpOperations.FetchSelfFullInfo, new FetchSelfFullInfoCs()).UserInfo.UserExtraInfo.Coin);
        Assert.NotEqual(ReplyCodes.Success, player.Post(HttpOperations.BuyCarInGarage.Path, player.Form(purchase.First(static field => field.Key == "data").Value)).Code);
    }

    [Fact]
    public void A_purchase_that_cannot_be_saved_is_undone()
    {
        string accounts = QuickServers.NewAccountFile();
        long coins;
        using (LocalServers former = QuickServers.Start(accounts))
        using (WirePeer player = new(former, "device-1"))
        {
            coins = player.SignIn().UserInfo.UserExtraInfo.Coin;
        }

        // A folder in its place keeps the file of changes from being written.
        DirectoryInfo blockade = Directory.CreateDirectory(accounts + ".changes-000001");
        using (LocalServers servers = QuickServers.Start(accounts))
        using (WirePeer player = new(servers, "device-1"))
        {
            player.SignIn();
            Assert.NotEqual(ReplyCodes.Success, Buy(player));
            Assert.Equal((coins, false), Read(player));

            blockade.Delete();
            Assert.Equal(ReplyCodes.Success, Buy(player));
        }

        using LocalServers later = QuickServers.Start(accounts);
        using WirePeer same = new(later, "device-1");
        same.SignIn();
        (long left, bool isOwned) = Read(same);
        Assert.True(isOwned);
        Assert.InRange(left, 0, coins - 1);

        static int Buy(WirePeer player) => player.Post(HttpOperations.BuyCarInGarage.Path, player.Form(ProtoJson.Write(new BuyCarInGarageCs { CarId = CarForSale }))).Code;
        static (long Coins, bool IsOwned) Read(WirePeer player) => (
            player.Call(HttpOperations.FetchSelfFullInfo, new FetchSelfFullInfoCs()).UserInfo.UserExtraInfo.Coin,
            player.Call(HttpOperations.FetchCarGarageList, new FetchCarGarageListCs()).CarGarage.CarList[CarForSale].IsOwned);
    }

    /// <summary>From then on the file is that of the servers that follow.</summary>
    [Fact]
    public void A_purchase_that_comes_while_the_servers_end_is_refused()
    {
        string accounts = QuickServers.NewAccountFile();
        using LocalServers servers = QuickServers.Start(accounts);
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        servers.StoreAll();
        string stored = File.ReadAllText(accounts);

        Assert.NotEqual(ReplyCodes.Success, player.Post(HttpOperations.BuyCarInGarage.Path, player.Form(ProtoJson.Write(new BuyCarInGarageCs { CarId = CarForSale }))).Code);
        servers.Dispose();
        Assert.Equal(stored, File.ReadAllText(accounts));
        Assert.Equal([accounts], Directory.GetFiles(Path.GetDirectoryName(accounts)!, Path.GetFileName(accounts) + "*"));
    }

    [Fact]
    public async Task A_call_whose_end_never_comes_is_ended()
    {
        using LocalServers servers = QuickServers.Start(patience: TimeSpan.FromSeconds(1));
        using System.Net.Sockets.Socket client = await Engine.PrivateLines.ConnectAsync(System.Net.IPEndPoint.Parse(new Uri(servers.HttpAddress).Authority));
        await client.SendAsync("POST /api/User/LoginGuest HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 9\r\n\r\nuid"u8.ToArray());
        Assert.Equal(0, await client.ReceiveAsync(new byte[1]).WaitAsync(TimeSpan.FromSeconds(60)));
    }

    /// <summary>The points that a rank takes have grown since some accounts were written.</summary>
    [Theory]
    [InlineData(3660, 71, 71, 5530, 71)]
    [InlineData(5590, 95, 95, 9977, 95)]
    [InlineData(5710, 100, 100, 10_000, 100)]
    [InlineData(5710, 72, 100, 10_000, 100)] // servers in between have set his rank back, but not what he was to hear
    [InlineData(5710, 72, 72, 5710, 72)] // written since then
    [InlineData(1250, 11, 11, 1250, 11)]
    public void Nobody_falls_below_the_shield_that_he_had(int score, int level, int toldLevel, int scoreToday, int levelToday)
    {
        string accounts = QuickServers.NewAccountFile();
        RankingLevelInfo rank = new() { Score = score, Level = level, BestScore = score, BestLevel = level };
        File.WriteAllText(accounts, ProtoJson.Write(new AccountFile
        {
            Accounts = { new Account { Extra = new() { Uid = 10000001 }, Profile = new() { RankLevel = rank }, RankingChange = new() { Score = score, Level = toldLevel } } },
        }));
        for (int start = 0; start < 2; start++)
        {
            using LocalServers servers = QuickServers.Start(accounts);
            Account account = servers.World.Accounts.Get(10000001);
            Assert.Equal((scoreToday, levelToday), (account.Profile.RankLevel.Score, account.Profile.RankLevel.Level));
            Assert.Equal((scoreToday, levelToday), (account.Profile.RankLevel.BestScore, account.Profile.RankLevel.BestLevel));
            Assert.Equal((scoreToday, levelToday), (account.RankingChange.Score, account.RankingChange.Level));
        }
    }

    [Fact]
    public void What_an_account_file_leaves_out_is_as_in_a_new_account()
    {
        string accounts = QuickServers.NewAccountFile();
        File.WriteAllText(accounts, """
            { "Accounts": [
              { "Extra": { "Uid": 10000001, "Coin": "7" }, "GuestKey": "E5E8C7D4C4C6C2E1" },
              { "Profile": { "UserBaseInfo": { "Uid": 10000002, "Nickname": "Ben" } } } ] }
            """);
        using LocalServers servers = QuickServers.Start(accounts);
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        foreach (int uid in new[] { 10000001, 10000002 })
        {
            Account account = servers.World.Accounts.Get(uid);
            player.Uid = uid;
            lock (servers.World.Gate)
            {
                player.Sid = servers.World.Sessions.Open(account, Environment.ProcessId);
            }

            Assert.Contains(player.Call(HttpOperations.FetchCarGarageList, new FetchCarGarageListCs()).CarGarage.CarList.Values, static car => car.IsOwned);
            Assert.NotNull(player.Call(HttpOperations.FetchSelfFullInfo, new FetchSelfFullInfoCs()).UserInfo.UserExtraInfo.MatchRating);
            Assert.Equal(uid == 10000001 ? 7 : GameCatalogue.StartCoins, account.Extra.Coin);
        }
    }

    [Fact]
    public void A_picture_comes_from_its_owner_and_stays_in_its_folder()
    {
        using LocalServers servers = QuickServers.Start();
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        byte[] picture = [0x89, 0x50, 0x4E, 0x47, 1, 2, 3];
        string name = $"x_{player.Uid}_here_1";
        FetchHeadImgSignedUrlSc address = Ask(name);

        Assert.False(Put(address.GetUrl, picture), "without a key");
        Assert.False(Put(address.PutUrl, "<html>"u8.ToArray()), "no picture");
        Assert.False(Put(address.PutUrl, new byte[30 * 1024 * 1024]), "too large");
        Assert.Equal(("", ""), (Ask($"x_{player.Uid + 1}_here_1").PutUrl, Ask("x_1_../../accounts").PutUrl));
        Assert.NotEqual(ReplyCodes.Success, Wear(name));

        Assert.True(Put(address.PutUrl, picture));
        Assert.Equal(ReplyCodes.Success, Wear(name));
        Assert.Equal(picture, WirePeer.Http.GetByteArrayAsync(player.Call(HttpOperations.FetchUserInfo, new FetchUserInfoCs { TargetUid = player.Uid }).User.UserBaseInfo.HeadUrl).Result);

        // He may take as many as he likes, but they do not fill the disk, and the one that he wears stays.
        foreach (int number in Enumerable.Range(2, 9))
        {
            Assert.True(Put(Ask($"x_{player.Uid}_here_{number}").PutUrl, picture));
        }

        Assert.InRange(Enumerable.Range(1, 10).Count(number => WirePeer.Http.GetAsync(Ask($"x_{player.Uid}_here_{number}").GetUrl).Result.IsSuccessStatusCode), 2, 6);
        Assert.Equal(picture, WirePeer.Http.GetByteArrayAsync(address.GetUrl).Result);

        FetchHeadImgSignedUrlSc Ask(string picture) => player.Call(HttpOperations.FetchHeadImgSignedUrl, new FetchHeadImgSignedUrlCs { NewHeadImg = picture });
        int Wear(string picture) => player.Post(HttpOperations.UpdateHeadImg.Path, player.Form(ProtoJson.Write(new UpdateHeadImgCs { HeadImg = picture }))).Code;
        bool Put(string url, byte[] file)
        {
            try
            {
                return WirePeer.Http.PutAsync(url, new ByteArrayContent(file)).Result.IsSuccessStatusCode;
            }
            catch (AggregateException)
            {
                // The server does not listen to the end.
                return false;
            }
        }
    }

    [Theory]
    [InlineData("changed data", ErrorCode.SignError)]
    [InlineData("foreign salt", ErrorCode.SignError)]
    [InlineData("foreign key", ErrorCode.SignError)]
    [InlineData("changed device", ErrorCode.SignError)]
    [InlineData("foreign session", ErrorCode.SessionError)]
    [InlineData("no JSON", ErrorCode.ParamError)]
    [InlineData("recorded long ago", ErrorCode.SignError)]
    [InlineData("endless name", ErrorCode.ParamError)]
    public void Calls_that_do_not_prove_who_they_are_change_nothing(string fault, ErrorCode error)
    {
        using LocalServers servers = QuickServers.Start();
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        string sid = player.Sid;
        player.Sid = fault == "foreign session" ? "0123456789abcdef" : sid;
        List<KeyValuePair<string, string>> form = player.Form(
            fault == "no JSON" ? "Nickname" : ProtoJson.Write(new UpdateUserInfoCs { Nickname = fault == "endless name" ? new string('x', 3_000_000) : "Intruder" }),
            fault == "foreign salt" ? "other" : WirePeer.Salt,
            fault == "foreign key" ? "other" : WirePeer.Key,
            fault == "recorded long ago" ? Engine.Clock.UtcNowMilliseconds - (6 * 60_000) : null);
        int changed = form.FindIndex(field => field.Key == fault switch { "changed data" => "data", "changed device" => "device_id", _ => "" });
        if (changed >= 0)
        {
            form[changed] = new(form[changed].Key, form[changed].Value + " ");
        }

        (int code, string data) = player.Post(HttpOperations.UpdateUserInfo.Path, form);

        Assert.NotEqual(ReplyCodes.Success, code);
        Assert.Equal(error, ErrorSc.Parser.ParseJson(data).ErrorCode);
        player.Sid = sid;
        Assert.Equal("", player.Call(HttpOperations.FetchUserInfo, new FetchUserInfoCs { TargetUid = player.Uid }).User.UserBaseInfo.Nickname);
    }

    [Fact]
    public void Players_find_their_account_again_after_a_restart()
    {
        string accounts = QuickServers.NewAccountFile();
        int uid;
        using (LocalServers servers = QuickServers.Start(accounts))
        using (WirePeer player = new(servers, "device-1"))
        {
            Assert.True(player.SignIn().IsNew);
            uid = player.Uid;
            player.Call(HttpOperations.SaveCustomData, new SaveCustomDataCs { Data = "Guide_Completed\u00011" });
        }

        using (LocalServers servers = QuickServers.Start(accounts))
        using (WirePeer player = new(servers, "device-1"))
        using (WirePeer other = new(servers, "device-2"))
        {
            Assert.False(player.SignIn().IsNew);
            Assert.Equal(uid, player.Uid);
            Assert.Equal("Guide_Completed\u00011", player.Call(HttpOperations.GetCustomData, new GetCustomDataCs()).Data);
            Assert.True(other.SignIn().IsNew);
            Assert.NotEqual(uid, other.Uid);
        }
    }

    [Fact]
    public void Servers_that_are_killed_again_and_again_lose_nothing_and_know_who_was_signed_in()
    {
        string accounts = QuickServers.NewAccountFile();
        using LocalServers first = QuickServers.Start(accounts);
        using WirePeer player = new(first, "device-1");
        player.SignIn();
        Note(player, "a");
        Note(player, "b");

        string second = CopyAsKilled(accounts, partsSince: 6);
        using LocalServers next = QuickServers.Start(second);
        using WirePeer same = new(next, "device-1") { Uid = player.Uid, Sid = player.Sid };
        Assert.Equal("b", NoteOf(same));
        same.OpenLobby();
        Note(same, "c");

        using LocalServers last = QuickServers.Start(CopyAsKilled(second, partsSince: 0));
        using WirePeer still = new(last, "device-1") { Uid = player.Uid, Sid = player.Sid };
        Assert.Equal("c", NoteOf(still));

        static void Note(WirePeer player, string note) => player.Call(HttpOperations.SaveCustomData, new SaveCustomDataCs { Data = note });
        static string NoteOf(WirePeer player) => player.Call(HttpOperations.GetCustomData, new GetCustomDataCs()).Data;

        // With a torn line at the end; and whoever plays for long has had former parts of his changes put into the whole file.
        static string CopyAsKilled(string accounts, int partsSince)
        {
            string copy = QuickServers.NewAccountFile();
            foreach (string part in Directory.GetFiles(Path.GetDirectoryName(accounts)!, Path.GetFileName(accounts) + ".changes-*"))
            {
                string later = $"{copy}.changes-{int.Parse(part[^6..]) + partsSince:D6}";
                File.Copy(part, later);
                File.AppendAllText(later, "{\"Profile\":{\"User");
            }

            return copy;
        }
    }

    /// <summary>A message from outside could never be as long.</summary>
    [Fact]
    public void However_many_play_on_a_machine_all_are_known_at_the_next_start()
    {
        const int players = 2_000, friendsOfEach = 300;
        string accounts = QuickServers.NewAccountFile();
        AccountFile all = new() { Accounts = { Enumerable.Range(1, players).Select(static uid => new Account { GuestKey = $"{uid}", Extra = new() { Uid = uid }, Friends = { Enumerable.Range(10_000_000, friendsOfEach) } }) } };
        File.WriteAllText(accounts, ProtoJson.Write(all));
        File.WriteAllText(accounts + ".changes-000001", ProtoJson.Write(new Account { Extra = new() { Uid = players + 1 }, Friends = { Enumerable.Range(1, players * friendsOfEach) } }));
        Assert.Equal(players + 1, Accounts.Read(accounts).Accounts.Count);
    }

    /// <summary>Each of these players has set up all his cars at length, so they would fill hundreds of megabytes.</summary>
    [Fact]
    public void No_answer_is_longer_than_its_client_reads()
    {
        using LocalServers servers = QuickServers.Start();
        using WirePeer player = new(servers, "device-1");
        player.SignIn();
        int[] others = [.. Enumerable.Range(player.Uid + 1, 100)];
        foreach (int uid in others)
        {
            Account other = servers.World.Accounts.GetOrAdd(uid, out _);
            other.Profile.UserBaseInfo.Nickname = "Crowd";
            other.Profile.WheelTuningMap.Add(Enumerable.Range(1, 20).ToDictionary(static car => car, static _ => new string('x', 4_000)));
        }

        Assert.Equal([player.Uid], player.Call(HttpOperations.BatchFetchUserInfo, new() { UidList = { Enumerable.Repeat(player.Uid, 500) } }).UserList.Select(static user => user.UserBaseInfo.Uid));
        Assert.InRange(player.Call(HttpOperations.BatchFetchUserInfo, new() { UidList = { others } }).UserList.Count, 1, 99);
        Assert.NotEmpty(player.Call(HttpOperations.SearchUserData, new() { Key = "crowd" }).Users);
    }

    [Theory]
    [InlineData("{ \"Accounts\": [ { \"Extra\": { \"Coin\": \"5000\"", true)] // torn
    [InlineData("{ \"Accounts\": [ { \"Extra\": { \"Coin\": \"5000\" } }, { \"Extra\": { \"Uid\": 10000001 }, \"GuestKey\": \"{0}\" } ] }", false)] // somebody has no number
    public void Accounts_that_cannot_be_read_are_kept_for_repair_and_spare_the_others(string content, bool isNew)
    {
        string accounts = QuickServers.NewAccountFile();
        string key = Convert.ToHexString(System.Security.Cryptography.SHA256.HashData("device-1"u8));
        File.WriteAllText(accounts, content.Replace("{0}", key));
        using LocalServers servers = QuickServers.Start(accounts);
        using WirePeer player = new(servers, "device-1");

        Assert.Equal(isNew, player.SignIn().IsNew);
        Assert.Contains("5000", File.ReadAllText(accounts + ".broken"));
    }
}
