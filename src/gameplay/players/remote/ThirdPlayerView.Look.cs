using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

/// <content>What the car looks like. Looks are lent: only cars that can be seen have one.</content>
public abstract partial class ThirdPlayerView
{
    /// <summary>Of the load under way.</summary>
    private CancellationTokenSource? _ctsCarLoad;

    /// <summary>He was seen in his last car.</summary>
    private bool _wasShown;

    public override void ActivateView() => Show().Forget();

    public override void DeactivateView()
    {
        _ctsCarLoad?.Cancel();
        if (carView is { } view && view)
        {
            view.Deactivate();
        }
    }

    public override void DeactivateLogic()
    {
        _ctsCarLoad?.Cancel();
        TakeLookOff();
        if (carObject is { } car && car)
        {
            car.SetActive(false);
        }
    }

    protected override void OnPlayersInSightChange(HashSet<int> playersInSight, int watchingUid)
    {
        if (watchingUid == Uid() || (playersInSight.Contains(Uid()) && IsAlive()))
        {
            ActivateLogic();
            ActivateView();
        }
        else if (!playersInSight.Contains(Uid()))
        {
            DeactivateView();
            DeactivateLogic();
        }
    }

    protected override void OnCarIdChange(int preCarId, int curCarId)
    {
        if (preCarId == 0)
        {
            if (InLoading() && Transform() is null)
            {
                CreateAndSetupLoadingPlayer();
            }

            return;
        }

        if (IsBeingWatched() && Data().State == CharacterState.CharacterStateNewCar)
        {
            // The change of state that comes next shows the new car.
            IsChangingCar = true;
            lastCarId = preCarId;
            return;
        }

        ChangeLook();
    }

    /// <summary>Another car: settings and look, shown if the old one was.</summary>
    protected void ChangeLook()
    {
        lastCarId = 0;
        IsChangingCar = false;
        if (carObject is not { } car || !car)
        {
            return;
        }

        car.Name = CarName;
        _wasShown = carView && carView.Active;
        bool wasLoading = _ctsCarLoad is not null;
        _ctsCarLoad?.Cancel();
        TakeLookOff();
        LoadCarParameter();
        carSimulator!.ResetLastPos();
        if ((_wasShown || wasLoading) && car.ActiveInHierarchy)
        {
            ActivateView();
        }

        if (IsBeingWatched())
        {
            Kernel.Event.Invoke(EventName.SHOW_YOU_GOT, Data().CarId);
        }
    }

    /// <summary>Makes the car drive, or follow, as its model does.</summary>
    protected abstract void LoadCarParameter();

    protected virtual void PutOn(CarView? view) => carSimulator!.BindView(view);

    private void TakeLookOff()
    {
        if (carView is not { } view || !view)
        {
            return;
        }

        if (carSimulator)
        {
            PutOn(null);
        }

        ReleaseCarView();
    }

    private async GameTask Show()
    {
        if (!carSimulator || carObject?.ActiveInHierarchy != true || _ctsCarLoad is not null)
        {
            return;
        }

        if (!carView)
        {
            await LoadLook();
        }

        if (carView && carSimulator)
        {
            carView.Activate(_car!);
            if (_wasShown)
            {
                carView.TakePlace();
            }
        }

        _wasShown = false;
    }

    private async GameTask LoadLook()
    {
        using CancellationTokenSource load = CancellationTokenSource.CreateLinkedTokenSource(DestroyToken);
        _ctsCarLoad = load;
        try
        {
            (bool isFound, CarView? view) = await CarManager.Instance!.TryGetCarViewAsync(Data(), load.Token);
            if (isFound)
            {
                carView = view;
                PutOn(view);
                if (IsBeingWatched())
                {
                    // The camera stands as this car's size wants it.
                    CarManager.Instance?.Watching.UpdateCameraWatcher(carSimulator!);
                }
            }
        }
        finally
        {
            if (_ctsCarLoad == load)
            {
                _ctsCarLoad = null;
            }
        }
    }
}
