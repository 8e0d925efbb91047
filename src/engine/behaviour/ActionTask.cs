namespace Tovan.Engine.Behaviour;

/// <summary>Something that an agent does: started once, ticked while it runs, ended by itself. Its public members are set in the tree's file.</summary>
public abstract class ActionTask : TreeNode
{
    private TreeStatus _status = TreeStatus.Success;

    public bool IsRunning => _status == TreeStatus.Running;

    /// <summary>May end the task at once; then it is not ticked at all.</summary>
    protected virtual void OnStart()
    {
    }

    protected virtual void OnTick()
    {
    }

    /// <summary>After its end and when it is interrupted.</summary>
    protected virtual void OnStop(bool isInterrupted)
    {
    }

    protected void End(bool success)
    {
        if (IsRunning)
        {
            _status = success ? TreeStatus.Success : TreeStatus.Failure;
            OnStop(isInterrupted: false);
        }
    }

    internal sealed override TreeStatus Tick()
    {
        try
        {
            if (!IsRunning)
            {
                _status = TreeStatus.Running;
                OnStart();
            }

            if (IsRunning)
            {
                OnTick();
            }
        }
        catch (Exception error)
        {
            Log.Exception(error, Agent);
            End(success: false);
        }

        return _status;
    }

    internal sealed override void Stop()
    {
        if (IsRunning)
        {
            _status = TreeStatus.Failure;
            OnStop(isInterrupted: true);
        }
    }
}
