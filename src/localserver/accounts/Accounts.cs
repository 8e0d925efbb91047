using System.Security.Cryptography;
using System.Text;
using Google.Protobuf;
using Tovan.Engine;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.LocalServer;

/// <summary>The players' accounts. Every change is in the file before the player hears that it was made.</summary>
internal sealed class Accounts : IDisposable
{
    /// <summary>Far above the ids of everything else that a match numbers.</summary>
    private const int FirstUid = 10_000_001;

    private static readonly JsonFormatter Writer = new(JsonFormatter.Settings.Default.WithIndentation());

    private readonly string _file;
    private readonly string _firstNotes;
    private readonly GameCatalogue _catalogue;
    private readonly Journal _journal;
    private Task _writing = Task.CompletedTask;
    private readonly SortedDictionary<int, Account> _accounts = [];
    private readonly Dictionary<int, Account> _computers = [];

    public Accounts(string file, GameCatalogue catalogue, string firstNotes = "")
    {
        _firstNotes = firstNotes;
        _file = file;
        _catalogue = catalogue;
        _journal = new Journal(file);
        foreach (ComputerPlayer computer in catalogue.ComputerPlayers)
        {
            Account account = Make(computer.Uid, guestKey: "");
            account.Profile.UserBaseInfo = new UserBaseInfo
            {
                Uid = computer.Uid,
                Nickname = computer.Name,
                Gender = computer.Gender,
                HeadImg = computer.Face,
                DisplayedCar = computer.Car,
            };
            RankingLevelInfo rank = account.Profile.RankLevel;
            rank.Score = rank.BestScore = computer.Score;
            rank.Level = rank.BestLevel = catalogue.RankOf(computer.Score);
            account.Extra.FreePlayBestScore = computer.Stunts;
            account.Extra.MatchRating.RecordCount = 1;
            _computers.Add(computer.Uid, account);
        }

        Load();

        // Only humans are stored; their friends remember them.
        foreach (Account account in All)
        {
            foreach (int uid in account.Friends)
            {
                _computers.GetValueOrDefault(uid)?.Friends.Add(account.Extra.Uid);
            }
        }
    }

    /// <summary>The humans.</summary>
    public IEnumerable<Account> All => _accounts.Values;

    public IEnumerable<Account> Everybody => _accounts.Values.Concat(_computers.Values);

    /// <summary>Also one whom the machine plays.</summary>
    public Account? Find(int uid) => _accounts.GetValueOrDefault(uid) ?? _computers.GetValueOrDefault(uid);

    public bool IsComputer(int uid) => _computers.ContainsKey(uid);

    /// <summary>Refuses the request when there is no such player.</summary>
    public Account Get(int uid) =>
        Find(uid) ?? throw new Refusal(Refusal.NotFound, "There is no such player.", Pb.ErrorCode.UserNotFound);

    /// <summary>The account that this device plays as a guest; a new one at its first sign-in.</summary>
    public Account GetGuest(string deviceId, out bool isNew)
    {
        string key = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(deviceId)));
        Account? account = _accounts.Values.FirstOrDefault(account => account.GuestKey == key);
        isNew = account is null;
        return account ?? Add(FirstFreeUid(), key);
    }

    public Account GetOrAdd(int uid, out bool isNew)
    {
        Account? account = _accounts.GetValueOrDefault(uid);
        isNew = account is null;
        return account ?? Add(uid, guestKey: "");
    }

    /// <summary>Call it after every change, before the player hears of it.</summary>
    public void Save(params ReadOnlySpan<Account> changed)
    {
        foreach (Account account in changed)
        {
            if (_accounts.ContainsKey(account.Extra.Uid))
            {
                _journal.Add(ProtoJson.Write(account));
            }
        }

        if (_journal.IsLong && _writing.IsCompleted)
        {
            string[] old = _journal.Turn();
            AccountFile all = Gather();
            _writing = Task.Run(() => WriteWhole(all, old));
        }
    }

    /// <summary>Leaves one file that people can read and edit.</summary>
    public void Dispose()
    {
        _writing.Wait();
        WriteWhole(Gather(), _journal.Turn());
        _journal.Dispose();
    }

    private AccountFile Gather() => new() { Accounts = { _accounts.Values.Select(static account => account.Clone()) } };

    private void WriteWhole(AccountFile all, string[] old)
    {
        if (SafeFile.TryWrite(_file, Writer.Format(all)))
        {
            Journal.Delete(old);
        }
    }

    private Account Add(int uid, string guestKey)
    {
        Account account = Make(uid, guestKey);
        account.Extra.CustomData = _firstNotes;
        _accounts.Add(uid, account);
        Save(account);
        return account;
    }

    private Account Make(int uid, string guestKey)
    {
        Account account = new()
        {
            GuestKey = guestKey,
            Profile = new UserInfo
            {
                UserBaseInfo = new UserBaseInfo { Uid = uid, HeadImg = "1", DisplayedCar = _catalogue.StarterCars.First() },
                RankLevel = _catalogue.FirstRank(),
            },
            Extra = new UserExtraInfo
            {
                Uid = uid,
                Coin = GameCatalogue.StartCoins,
                HotDot = new HotDotInfo(),
                Switch = new SwitchInfo(),
                CarGarage = new CarGarageInfo(),
                MatchRating = new MatchRatingInfo(),
                BindReward = new BindRewardInfo(),
            },
        };
        foreach (int car in _catalogue.StarterCars)
        {
            account.Extra.CarGarage.CarList[car] = _catalogue.GarageCar(car, isOwned: true)!;
        }

        return account;
    }

    private int FirstFreeUid() => Math.Max(FirstUid, _accounts.Count == 0 ? 0 : _accounts.Keys.Last() + 1);

    private void Load()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(_file))!);
        if (File.Exists(_file))
        {
            if (ProtoJson.TryRead(File.ReadAllText(_file), out AccountFile? all, out string? error) && all.Accounts.All(IsWhole))
            {
                foreach (Account account in all.Accounts)
                {
                    _accounts[account.Extra.Uid] = account;
                }
            }
            else
            {
                // Somebody's cars are in there: put it aside for repair instead of writing over it.
                string aside = _file + ".broken";
                File.Move(_file, aside, overwrite: true);
                Log.Error($"The accounts cannot be read and were put aside as {aside}: {error}");
            }
        }

        // The last line may be torn: nobody was told that its change was made.
        foreach (string line in _journal.ReadAll())
        {
            if (ProtoJson.TryRead(line, out Account? changed, out _) && IsWhole(changed))
            {
                _accounts[changed.Extra.Uid] = changed;
            }
        }

        // The score is the player's, the table of ranks may have changed since.
        foreach (Account account in _accounts.Values)
        {
            RankingLevelInfo rank = account.Profile.RankLevel;
            rank.Level = _catalogue.RankOf(rank.Score);
            rank.BestLevel = _catalogue.RankOf(rank.BestScore);
        }
    }

    private static bool IsWhole(Account account) => account is { Profile.UserBaseInfo: not null, Profile.RankLevel: not null, Extra: not null };
}
