using cfg;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using VantorraV2;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>One player of the match, human or not.</summary>
public partial class PlayerModelData
{
    private (int Told, int Level, int Shown) _car;

    /// <summary>The player's profile; null until it has been fetched.</summary>
    public UserInfo? UserInfo { get; set; }

    public bool IsSelf { get; set; }

    public PrivatePlayerDataModelData PlayerPrivateData { get; set; } = null!;

    /// <summary>The place in the race that the display showed last, 0 to 1.</summary>
    public float LastPKPosition { get; set; }

    /// <summary>Points in the final race if it ended now.</summary>
    public int FinalVirtualScore { get; set; }

    public bool FinalShouldPlayArrive { get; set; }

    /// <summary>By duel: whether the display still has to show this player's arrival.</summary>
    public Dictionary<int, bool> PKShouldPlayArrive { get; } = [];

    public string Nickname => UserInfo?.UserBaseInfo?.Nickname ?? Uid.ToString();

    public string? HeadIcon => UserInfo?.UserBaseInfo?.HeadImg;

    public int Gender => UserInfo?.UserBaseInfo?.Gender ?? 0;

    public Pid Pid => new(Team, Index);

    public RemotePosition Position => PlayerPrivateData.Position;

    public RemotePlayerPosition PlayerPosition => PlayerPrivateData.PlayerPosition;

    public int CarId
    {
        get
        {
            // SPEED: kept, for everybody asks in every frame.
            if (_car.Told != Car.Id || _car.Level != Car.Level)
            {
                _car = (Car.Id, Car.Level, KnownCars.Of(Car.Id, Car.Level));
            }

            return _car.Shown;
        }
    }

    public int CarLevel => Car.Level;

    public int Level => Car.Level;

    public CharacterState State => (CharacterState)CharacterState.Value;

    /// <summary>Damage taken: it rises from 0 to the match's maximum.</summary>
    public int Hp => PlayerPrivateData.HP;

    public int Gold => PlayerPrivateData.Gold;

    /// <summary>What any shop asks of him for a better car, by the best one that he has had.</summary>
    public int ShopPrice => PlayerPrivateData.ShopPurchaseCost;

    public bool CanPayShop => Gold >= ShopPrice;

    public int StraightWinCount => PlayerPrivateData.PkStraightWinCount;

    public int UploadPosFrequency => PlayerPrivateData.UploadPosFrequency;

    public int Money => PlayerPrivateData.Money;

    /// <summary>Metres to the goal of the last race; kept while it is sorted.</summary>
    internal float DistanceLeft { get; set; }

    public bool InPK() => State == VantorraV2.CharacterState.CharacterStatePkRunning;

    public bool InFinalPK() => DataUtils.finalDuelData is { } final && final.State == (int)FinalState.FinalStateRunning;

    public bool InAnyPK() => InPK() || InFinalPK();

    public bool IsAlive() => AliveState == (int)VantorraV2.AliveState.AliveStateAlive;

    public bool IsOut() => !IsAlive();

    public bool LocalControl(int uid) => IsAlive();

    /// <summary>None while the player has no view.</summary>
    public PlayerView? GetView() => CarManager.Instance?.allPlayers.GetValueOrDefault(Pid);

    public ICar? GetCar() => GetView()?.Car();

    /// <summary>Only of a car that this client simulates.</summary>
    public CarController? CarController() => GetCar() as CarController;

    public override bool Check()
    {
        PlayerPrivateData.Check();
        return base.Check();
    }

    protected override void LogicInit()
    {
        PlayerPrivateData = new PrivatePlayerDataModelData();
        MarkFieldListener(Car.Id);
        MarkFieldListener(Car.Level);
        MarkFieldListener(CharacterState);
        MarkFieldListener(OnlineState);
        MarkFieldListener(AliveState);
        MarkFieldListener(Rank);
        MarkFieldListener(BornFollowTarget);
    }
}
