using msg;

namespace BrixGame.Net;

/// <summary>Gives the rest of the game its way to the server, and ticks the connection in every frame.</summary>
public sealed class NetMod : BrixModule
{
    private NetworkClient mClient = null!;

    /// <summary>Ids of the messages that travel on the redundant channel.</summary>
    private readonly List<uint> mRcpChannelMsgList = [];

    public override void Start()
    {
        mClient = NetworkClient.Instance;
        Functions.Net.Send += sendGameMsg;
        Functions.Net.SendSerializedMsg += sendSerializedMsg;
        Functions.Net.Connect += connectGameServer;
        Functions.Net.SendRaw += SendRaw;
        Functions.Net.Disconnect += mClient.Leave;
    }

    public override void Update()
    {
        base.Update();
        mClient.Update();
    }

    private void sendGameMsg(IMessageBase message) =>
        mClient.SendGameMsg(message, mRcpChannelMsgList.Contains(message.MessageID) ? eSessionChannelType.ChannelRcp : eSessionChannelType.ChannelArq);

    private void sendSerializedMsg(byte[] frame) => mClient.SendSerializedMsg(frame, frame.Length);

    private void connectGameServer(string address, int port) => mClient.ConnectGameServer(address, port);

    private void SendRaw(int id, byte[] frame, int length) => mClient.SendSerializedMsg(frame, length);
}
