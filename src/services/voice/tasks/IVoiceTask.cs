namespace Tovan.Voice;

public sealed partial class VoiceManager
{
    /// <summary>An entry or exit: one runs, the others wait.</summary>
    public interface IVoiceTask
    {
        void Excute();

        /// <summary>Ends the task; the next one begins.</summary>
        void InvokeCallBack(bool succcess);
    }
}
