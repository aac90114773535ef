/*
 * Tests the validated clock against a UDP server on the local machine, and the reachability
 * setting and pause handling next to it. The server answers on a background task while the test
 * thread advances frames, so the two share a counter that is changed with Interlocked.
 * ValidatedTime is initialized first, then its client is pointed at the local port, and only then
 * is the refresh requested.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Corvel.Networking;
using Corvel.Ntp;

namespace Corvel.Framework.Tests.Services;

public sealed class ClockTests : IDisposable
{
    readonly Launch launch = new();

    public void Dispose() => launch.Dispose();

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    [InlineData(2, false)] // too short
    [InlineData(3, false)] // from somebody who was not asked
    [InlineData(4, false)] // after the last attempt
    public void Trusted_time_comes_from_a_server(int answer, bool isTrusted)
    {
        // Port 0 lets the system pick a free one, which is read back further down when the client
        // is set up.
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var now = new DateTime(2030, 1, 2, 3, 4, 5, DateTimeKind.Utc);
        using var stranger = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var late = new TaskCompletionSource();
        int asked = 0;
        _ = Task.Run(async () =>
        {
            while (true)
            {
                UdpReceiveResult question;
                try
                {
                    question = await server.ReceiveAsync();
                }
                catch (Exception)
                {
                    // Disposing the server at the end of the test makes the pending receive throw,
                    // and that ends this loop.
                    return;
                }
                // In the NTP header 0x23 is binary 00 100 011: no leap warning, version 4, client
                // mode.
                if (question.Buffer[0] == 0x23)
                    Interlocked.Increment(ref asked);
                byte[] reply = new byte[48];
                if (answer == 2)
                    reply = new byte[40];
                // The transmit time starts at byte 40 and counts seconds since 1900, big-endian.
                // For 2030 that is about 4.10 billion, which still fits an unsigned 32-bit number;
                // a test date after February 2036 would not. In case 0 the field stays zero, and
                // in case 2 the packet ends right before it.
                if (answer is 1 or 3 or 4)
                    BinaryPrimitives.WriteUInt32BigEndian(reply.AsSpan(40), (uint)(now - new DateTime(1900, 1, 1)).TotalSeconds);
                if (answer == 4)
                    await late.Task;
                // The stranger answers from another port, so the content is right and only the
                // sender is wrong.
                await (answer == 3 ? stranger : server).SendAsync(reply, question.RemoteEndPoint);
            }
        });
        launch.Run();
        ValidatedTime.InitializeOnLoad();
        ValidatedTime.Client.HostName = "127.0.0.1";
        ValidatedTime.Client.HostPort = ((IPEndPoint)server.Client.LocalEndPoint!).Port;
        launch.Host.Seconds(61);
        ValidatedTime.Refresh();
        // When trust is expected, the loop ends as soon as it comes. Otherwise it runs until a
        // question has arrived and at least 200 rounds have passed, so that an unwanted answer has
        // time to take effect.
        for (int i = 0; i < 5000 && !ValidatedTime.IsTrusted && (isTrusted || asked == 0 || i < 200); i++)
        {
            Thread.Sleep(2);
            launch.Host.Frame();
        }
        // Twenty seconds of game time go by before the held answer is released. The frames after
        // it give the client the chance to accept it wrongly.
        if (answer == 4)
        {
            launch.Host.Seconds(20);
            late.SetResult();
            for (int i = 0; i < 20; i++)
            {
                Thread.Sleep(2);
                launch.Host.Frame();
            }
        }
        Assert.Equal(isTrusted, ValidatedTime.IsTrusted);
        Assert.True(asked > 0);
        if (isTrusted)
            Assert.InRange(ValidatedTime.UtcTime, now, now.AddMinutes(1));
    }

    [Fact]
    public void A_network_switched_off_for_a_trial_is_off_at_the_next_start_too()
    {
        CorvelInternetReachability.Instance.NetworkReachability = Reachability.None;
        // Destroying the owner stands in for a restart: the next access to Instance has to come up
        // with the setting that was made before.
        EngineObject.DestroyNow(CorvelInternetReachability.Instance.Owner);
        Assert.False(CorvelInternetReachability.Instance.IsInternetReachable);
    }

    [Fact]
    public void Without_a_server_nobody_waits_for_the_time()
    {
        int ended = 0;
        // No host name has been set on this client. The end callback must still run, exactly once
        // and within one frame, or callers would wait for it forever.
        new NtpClient().RequestInternetTime(null, () => ended++, 1);
        launch.Host.Frame();
        Assert.Equal(1, ended);
    }

    [Fact]
    public void The_clock_is_right_after_a_long_pause()
    {
        launch.Run();
        ValidatedTime.InitializeOnLoad();
        App.SetPaused(true);
        // The system clock moves on by eight hours during the pause while the engine's time loses
        // the same 28,800 seconds. A clock that only added up engine time would now be eight hours
        // behind.
        launch.Host.Clock.UtcNow += TimeSpan.FromHours(8);
        App.SetPaused(false);
        Time.Lose(8 * 3600);
        launch.Host.Frame();
        Assert.Equal(Time.UtcNow, ValidatedTime.UtcTime, TimeSpan.FromSeconds(1));
    }
}
