using Tovan.StateSync.Tests.Mirrors;
using VantorraV2;

namespace Tovan.StateSync.Tests;

/// <summary>Views come, hear of the match and go with their models.</summary>
public class ViewTests
{
    [Fact]
    public void Views_wait_for_the_scene_then_start_and_hear_the_latest_state()
    {
        List<string> heard = [];
        Match match = new(heard);
        match.Init();
        match.Start();
        match.Data.Announce(new CarInfo { Id = 7 });
        match.Data.Announce(new CarInfo { Id = 8 });
        match.Data.Withdraw(8);
        match.OnUpdate(0.1f);
        Assert.Empty(heard);

        match.Data.State(1, 100);
        match.Data.State(2, 200);
        match.Views.SetCanSyncView(true);
        match.OnUpdate(0.1f);
        match.Data.State(5, 300); // no state has this name: listeners and views still hear of it
        match.OnUpdate(0.1f);
        match.Data.Withdraw(7);
        match.OnUpdate(0.1f);
        match.GameExit();

        Assert.Equal(
            "enter StateWaiting -1>1,exit StateWaiting,enter StateRunning 1>2,7 start,7 1>2,7 update,7 2>5,7 update,7 remove,destroy StateWaiting,destroy StateRunning",
            string.Join(",", heard));
    }

    [Fact]
    public void A_failing_view_holds_up_nobody_and_who_comes_with_another_starts_before_it_hears_the_state()
    {
        List<string> heard = [];
        Match match = new(heard);
        match.Init();
        match.Start();
        match.Views.SetCanSyncView(true);
        match.Views.Starting = id =>
        {
            if (id == 1)
            {
                match.Data.Announce(new CarInfo { Id = 3 });
                throw new InvalidOperationException("no wheels");
            }
        };
        match.Data.Announce(new CarInfo { Id = 1 });
        match.Data.Announce(new CarInfo { Id = 2 });

        Assert.Throws<InvalidOperationException>(() => match.OnUpdate(0.1f));
        match.OnUpdate(0.1f);

        Assert.Equal("1 start,2 start,3 start,1 0>0,2 0>0,3 0>0,1 update,2 update,3 update", string.Join(",", heard));

        heard.Clear();
        match.Views.Removing = static _ => throw new InvalidOperationException("stuck");
        match.Views.RemoveAll();
        Assert.Equal("1 remove,2 remove,3 remove", string.Join(",", heard));
    }

    private sealed class Match : NetworkGameController
    {
        private readonly List<string> _heard;

        public Match(List<string> heard)
        {
            _heard = heard;
            Data = new Cars();
            Views = new CarViews(heard);
            _dataManager = Data;
            _viewManager = Views;
        }

        public Cars Data { get; }

        public CarViews Views { get; }

        public override void InitStates()
        {
            _fsmSystem = new FSMSystem();
            _stateToName = new() { [1] = "StateWaiting", [2] = "StateRunning" };
            _fsmSystem.RegisterState("StateWaiting", new Phase(_heard));
            _fsmSystem.RegisterState("StateRunning", new Phase(_heard));
        }
    }

    private sealed class Phase(List<string> heard) : FSMState
    {
        public override void DoStateEnter(int lastState, int curState, long endTimestamp) => heard.Add($"enter {_stateName} {lastState}>{curState}");

        public override void DoStateExit() => heard.Add($"exit {_stateName}");

        public override void DoStateDestroy() => heard.Add($"destroy {_stateName}");
    }

    private sealed class Cars : DataManager<Game>
    {
        private readonly Dictionary<int, CarInfoModelData> _cars = [];

        public void Announce(CarInfo car) => _cars[car.Id] = UpdateObject<CarInfoModelData, CarInfo>(1, null, car, needView: true)!;

        public void Withdraw(int id) => RemoveObjectEvent?.Invoke(1, _cars[id], id);

        public void State(int state, long end) => UpdateGameState(state, end);
    }

    private sealed class CarViews(List<string> heard) : ViewManager
    {
        public Action<int>? Starting;
        public Action<int>? Removing;

        protected override IBaseView? CreateViewAndInitByType(int dataType, IBaseObject data)
        {
            CarView view = new(heard, id => Starting?.Invoke(id), id => Removing?.Invoke(id));
            view.OnInit((CarInfoModelData)data);
            return view;
        }
    }

    private sealed class CarView(List<string> heard, Action<int> starting, Action<int> removing) : BaseView<CarInfoModelData, CarInfo>
    {
        private string Id => bindDataObject!.Id.ToString();

        public override void OnStart()
        {
            heard.Add(Id + " start");
            starting(bindDataObject!.Id);
        }

        public override void OnUpdate(float dt) => heard.Add(Id + " update");

        public override void OnRemove()
        {
            base.OnRemove();
            heard.Add(Id + " remove");
            removing(bindDataObject!.Id);
        }

        public override void OnGameStateChange(int lastState, int curState, long stateEndTimestamp) => heard.Add($"{Id} {lastState}>{curState}");
    }
}
