/*
 * Checks the queue of pop-up events that the hall works off one at a time. Each test enters the
 * hall, adds the event in question and often a Next behind it, and calls Run. Next counts its
 * runs, which shows whether the event before it has let the queue go on. The tests cover the
 * reminder for guests, the guided way to a car on sale, the hint for a first match, and the click
 * on the car in the scene.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;
using Tovan.Vantorra.GamingPeripheralSystem.Hall;
using Tovan.Vantorra.GamingPeripheralSystem.Hall.PopEvents;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem.Tests;

/// <summary>What the hall could show one after the other.</summary>
public sealed class PopEventTests : LobbyWorld
{
    [Fact]
    public void A_guest_is_reminded_after_his_sign_in_and_what_follows_waits_for_him()
    {
        EnterHall();
        HallPopEventControler events = new();
        events.AddEvent(new BindAccountEvent());
        Next next = new();
        events.AddEvent(next);
        events.Run();
        // A second Run while the first event is still open must not push the queue on, as the
        // count of 0 below shows.
        events.Run();
        WaitUntil(static () => IsOpen(PanelName.LoginNewBindAccountPanel), "the reminder");
        Assert.Equal(0, next.Runs);
        // Closing the panel completes the reminder, and only then does the queue move on.
        PressEvent(PanelName.LoginNewBindAccountPanel, "EventOnBtnCloseClick");
        WaitUntil(() => next.Runs == 1, "the next event");
    }

    [Fact]
    public void A_car_on_sale_is_shown_from_the_hall_to_the_button_that_buys_it()
    {
        EnterHall();
        // The car must be one the player lacks and can buy for coins, or there would be nothing to
        // offer.
        int car = Lobby.GetModule<CarGarageModule>()!.CarGarageCarList.First(static car => !car.IsOwned && car.CoinCost > 0).CarId;
        // The test net answers the request of this name with the text in Nonsense, used here to
        // give a well-formed reply that starts the guide for the chosen car.
        Net.FaultAt = "NeedBuyCarGuide";
        Net.Nonsense = $$"""{ "code": 200, "msg": "", "data": { "NeedGuide": true, "CarId": {{car}}, "Price": 900 } }""";
        Next next = new();
        HallPopEventControler events = new();
        events.AddEvent(new BuyCarPopEvent());
        events.AddEvent(next);
        events.Run();

        // The three presses follow the guide from the hall through the garage to the car's own
        // panel, and each waits for its hint.
        PressWhenShown(PanelName.HallPanel, "BtnGarage", "A car is on sale");
        PressWhenShown(PanelName.GaragePanel, $"Car_{car}", "This is the one");
        PressWhenShown(PanelName.GarageCarPanel, "BtnBuyCarAtDiscount", "Buy it while");
        WaitUntil(static () => IsOpen(PanelName.GarageCarBuyConfirmPanel), "the question");
        Assert.True(Lobby.BuyCarGuiding);

        // Going back to the hall breaks off the guide before anything is bought. The flag is
        // cleared, but the event does not count as completed, so Next stays at 0.
        Lobby.EnterState<HallModule>();
        WaitUntil(static () => !Lobby.BuyCarGuiding, "the end of the way");
        Frames(10);
        Assert.Equal(0, next.Runs);
    }

    /// <summary>
    /// Without a stored MatchTip the event holds the queue just as with true; only a stored false
    /// lets Next run.
    /// </summary>
    [Theory]
    [InlineData(null, 0)]
    [InlineData(true, 0)]
    [InlineData(false, 1)] // the account has seen its first match
    public void What_comes_after_the_first_match_waits_for_it(bool? noted, int runs)
    {
        EnterHall();
        if (noted is { } tip)
        {
            CustomDataManager.Inst.SetBool("MatchTip", tip);
        }

        Next next = new();
        HallPopEventControler events = new();
        events.AddEvent(new WeakGuideMatchPopEvent());
        events.AddEvent(next);
        events.Run();
        // Time for Next to run by mistake; without it a count of 0 would prove little.
        Frames(10);
        Assert.Equal(runs, next.Runs);
    }

    [Fact]
    public void A_click_on_what_stands_in_the_scene_leads_to_the_garage_where_a_scene_wants_that()
    {
        EnterHall();
        // The controller exists before its car view does, and there is nothing to click until the
        // view is there.
        WaitUntil(static () => SceneObject.FindComponents<CarRendererController>().Any(static shown => shown.CarView is not null), "the car");
        Frames(30);
        new SceneObject("Clicker").AddComponent<CarClicker>();
        CarRendererController car = SceneObject.FindComponents<CarRendererController>().First(static shown => shown.CarView is not null);
        // One unit above the car's origin, so that the pointer aims at the body and not at the
        // ground point below it.
        Vector3 place = Camera.Main!.WorldToScreen(car.Transform.Position + Vector3.UnitY);
        Input.Feed.MovePointer(new Vector2(place.X, place.Y));
        Input.Feed.Press(Key.MouseLeft);
        // The button is held for some frames between press and release, so that both are seen as
        // separate steps of a click.
        Frames(3);
        Input.Feed.Release(Key.MouseLeft);
        WaitUntil(static () => Lobby.GetCurrentState() is CarGarageModule, "the garage");
    }

    /// <summary>The guide points at it and says why.</summary>
    private void PressWhenShown(string panel, string part, string words)
    {
        // An open panel is not enough, since it may still show the hint of the step before. The
        // words tell that the guide has reached this one.
        WaitUntil(() => IsOpen(PanelName.GuideTipPanel) && Part<Text>(PanelName.GuideTipPanel, "TipText").Value.Contains(words, StringComparison.Ordinal), words);
        Press(panel, part);
    }

    private sealed class Next : HallPopEvent
    {
        public int Runs { get; private set; }

        protected override void OnExcute()
        {
            Runs++;
            // Completes at once, so it never holds up the queue itself, and Runs says how often
            // its turn came.
            Complete(true);
        }
    }
}
