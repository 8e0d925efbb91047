using System.Globalization;
using Pb;
using Tovan.Protocol;
using VantorraV2.Http.PeripheralSystem.Global;
using VantorraV2.Http.PeripheralSystem.Home;

namespace Tovan.LocalServer;

/// <summary>The cars that players own, buy, favour and show.</summary>
internal sealed class GarageArea(World world)
{
    /// <summary>The item that stands for coins.</summary>
    public const int Coins = 0;

    public void Register(HttpHandlers handlers)
    {
        handlers.On(HttpOperations.FetchCarGarageList, FetchCarGarageList);
        handlers.On(HttpOperations.BuyCarInGarage, BuyCarInGarage);
        handlers.On(HttpOperations.SetCarGarageCarFavorite, SetCarGarageCarFavorite);
        handlers.On(HttpOperations.SetDisplayedCar, SetDisplayedCar);
        handlers.On(HttpOperations.UnlockGame, UnlockGame);
        handlers.On(HttpOperations.NeedBuyCarGuide, (call, _) => OfferFor(call.Caller) is { } offer
            ? new NeedBuyCarGuideSc { NeedGuide = true, CarId = offer.Car, Price = offer.Price }
            : new NeedBuyCarGuideSc());
    }

    /// <summary>Replies carry no balance, so every change of it is pushed, as the new total.</summary>
    public static void TellCoins(World world, Account account) => world.Lobby.GetValueOrDefault(account.Extra.Uid)?.Push(
        PushFrames.LobbyApi,
        LobbyPushes.ItemChange.Wrap(new VantorraItemChangePush { Items = { [Coins] = account.Extra.Coin } }));

    private FetchCarGarageListSc FetchCarGarageList(HttpCall call, FetchCarGarageListCs request)
    {
        CarGarageInfo garage = call.Caller.Extra.CarGarage.Clone();
        foreach (int car in world.Catalogue.Cars)
        {
            CarGarageCarInfo today = world.Catalogue.GarageCar(car, isOwned: false)!;
            if (!garage.CarList.TryAdd(car, today))
            {
                garage.CarList[car].CoinCost = today.CoinCost;
            }
        }

        // One may have gone with an update; its owner has it again if it comes back.
        foreach (int gone in garage.CarList.Keys.Except(world.Catalogue.Cars).ToArray())
        {
            garage.CarList.Remove(gone);
        }

        return new FetchCarGarageListSc { CarGarage = garage };
    }

    private static UnlockGameSc UnlockGame(HttpCall call, UnlockGameCs request) => new()
    {
        Unlocked = call.Caller.Extra.CarGarage.CarList.Values.Count(static car => car.IsOwned) >= GameCatalogue.CarsForRankedGames,
        NeedCarCount = GameCatalogue.CarsForRankedGames,
    };

    private CarGarageCarInfo FindCar(HttpCall call, int car) => call.Caller.Extra.CarGarage.CarList.TryGetValue(car, out CarGarageCarInfo? known)
        ? known
        : world.Catalogue.GarageCar(car, isOwned: false) ?? throw new Refusal(Refusal.NotFound, "Refusal.NoCar", ErrorCode.ParamError);

    /// <summary>None when nothing is cheaper, and for whoever has that car.</summary>
    private Offer? OfferFor(Account account) => world.Catalogue.News.Offer is { IsOn: true } offer
        && offer.Price < world.Catalogue.PriceOf(offer.Car) && !GameCatalogue.Owns(account, offer.Car) ? offer : null;

    private BuyCarInGarageSc BuyCarInGarage(HttpCall call, BuyCarInGarageCs request)
    {
        Account buyer = call.Caller;
        CarGarageCarInfo car = FindCar(call, request.CarId);
        if (car.IsOwned)
        {
            throw new Refusal(Refusal.Conflict, "Refusal.OwnCar", ErrorCode.ParamError);
        }

        int price = world.Catalogue.PriceOf(request.CarId) ?? throw new Refusal(Refusal.Conflict, "Refusal.NotForSale", ErrorCode.ParamError);
        if (request.WithGuidePrice)
        {
            price = OfferFor(buyer) is { } offer && offer.Car == request.CarId ? offer.Price
                : request.HasPrice ? price
                : throw new Refusal(Refusal.Conflict, "Refusal.OfferOver", ErrorCode.ParamError);
        }

        // Nobody pays what he has not read: an update may have come since, or his game may do without it.
        if (request.HasPrice && request.Price != price)
        {
            throw new Refusal(Refusal.Conflict, "Refusal.NewPrice", ErrorCode.ParamError) { Values = [price.ToString(CultureInfo.InvariantCulture)] };
        }

        if (buyer.Extra.Coin < price)
        {
            throw new Refusal(Refusal.Conflict, "Refusal.FewCoins", ErrorCode.ParamError);
        }

        buyer.Extra.Coin -= price;
        car.IsOwned = true;
        buyer.Extra.CarGarage.CarList[request.CarId] = car;
        world.Accounts.Save(call.Caller);
        TellCoins(world, buyer);
        return new BuyCarInGarageSc { CarInfo = car };
    }

    private SetCarGarageCarFavoriteSc SetCarGarageCarFavorite(HttpCall call, SetCarGarageCarFavoriteCs request)
    {
        CarGarageCarInfo car = FindCar(call, request.CarId);
        car.IsFavorite = request.IsFavorite;
        call.Caller.Extra.CarGarage.CarList[request.CarId] = car;
        world.Accounts.Save(call.Caller);
        return new SetCarGarageCarFavoriteSc { CarId = request.CarId, IsFavorite = request.IsFavorite };
    }

    private SetDisplayedCarSc SetDisplayedCar(HttpCall call, SetDisplayedCarCs request)
    {
        if (!FindCar(call, request.CarId).IsOwned)
        {
            throw new Refusal(Refusal.Forbidden, "Refusal.NotYourCar", ErrorCode.ParamError);
        }

        call.Caller.Profile.UserBaseInfo.DisplayedCar = request.CarId;
        world.Accounts.Save(call.Caller);
        return new SetDisplayedCarSc { UserInfo = call.Caller.Profile };
    }
}
