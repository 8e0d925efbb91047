using Tovan.Engine;

namespace QaviFramework;

/// <summary>Keeps the player's hands off the whole interface: for a time, or until everybody who asked has let go.</summary>
public sealed partial class PanelMgr
{
    private readonly HashSet<int> m_AllForeverBlockCode = [];
    private SceneObject? m_LayerBlock;
    private CancellationTokenSource? m_LastCountDown;
    private float m_LastRecoverOptionTime;

    public bool IsForeverBlock => m_AllForeverBlockCode.Count > 0;

    public bool LayerBlockActiveSelf => m_LayerBlock && m_LayerBlock.ActiveSelf;

    /// <summary>Input is free.</summary>
    public bool CanLayerBlockOption => !LayerBlockActiveSelf;

    /// <summary>When the last ban for a time ends, in seconds since the program started.</summary>
    public float LastRecoverOptionTime => m_LastRecoverOptionTime;

    public float GetLastRecoverOptionResidueTime() => LayerBlockActiveSelf ? m_LastRecoverOptionTime - (float)Clock.RealTime : 0;

    /// <summary>Seconds of real time. Of several bans the longest counts.</summary>
    public void BanLayerOption(float time) => BanLayerOptionCountDown(time);

    public void BanLayerOptionCountDown(float time)
    {
        SetLayerBlockOption(false);
        float end = (float)Clock.RealTime + time;
        if (end <= m_LastRecoverOptionTime)
        {
            return;
        }

        m_LastRecoverOptionTime = end;
        RemoveLastCountDown();
        m_LastCountDown = new CancellationTokenSource();
        OnCountDownLayerOption(time, m_LastCountDown.Token).Forget();
    }

    /// <summary>The code gives input free again.</summary>
    public int BanLayerOptionForever()
    {
        int code = IDHelper.GetGuid();
        m_AllForeverBlockCode.Add(code);
        SetLayerBlockOption(false);
        return code;
    }

    public void RecoverLayerOptionForever(int code)
    {
        if (m_AllForeverBlockCode.Remove(code))
        {
            RecoverWhenNobodyHolds();
        }
    }

    public void RecoverLayerOption() => RecoverLayerOptionAll();

    /// <summary>Free at once, whoever asked for what.</summary>
    public void RecoverLayerOptionAll()
    {
        SetLayerBlockOption(true);
        m_LastRecoverOptionTime = 0;
        m_AllForeverBlockCode.Clear();
        RemoveLastCountDown();
    }

    /// <param name="value">True: input is free.</param>
    public void SetLayerBlockOption(bool value)
    {
        if (m_LayerBlock)
        {
            m_LayerBlock.SetActive(!value);
        }
    }

    public void RemoveLastCountDown()
    {
        m_LastCountDown?.Cancel();
        m_LastCountDown = null;
    }

    private void OnBlockDispose() => RemoveLastCountDown();

    private void InitAddUIBlock()
    {
        m_LayerBlock = UILayerRoot.SceneObject.AddChild("LayerBlock");
        m_LayerBlock.AddComponent<UIBlock>();
        QaviRectFactory.ResetToFullScreen((RectTransform)m_LayerBlock.Transform);
        m_LayerBlock.SetActive(false);
    }

    private async GameTask OnCountDownLayerOption(float time, CancellationToken token)
    {
        await GameTask.DelayReal(time, token);
        m_LastCountDown = null;
        RecoverWhenNobodyHolds();
    }

    private void RecoverWhenNobodyHolds()
    {
        if (m_AllForeverBlockCode.Count == 0 && m_LastCountDown is null)
        {
            SetLayerBlockOption(true);
        }
    }
}
