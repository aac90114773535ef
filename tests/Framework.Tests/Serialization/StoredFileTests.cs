/*
 * Exercises reading, writing and patching of serialized files in a folder below the test host's
 * data folder. The operations work in the background and report in a later frame, so a test starts
 * one with Execute and then drives frames through RunUntil until the callback or the logged error
 * arrives. Writes go through a replacement file, which is why several tests also look at what is
 * left in the folder.
 */
using Corvel.Serialization;
using Corvel.Serialization.IO;
using Corvel.Serialization.MessagePack;

namespace Corvel.Framework.Tests.Serialization;

public sealed class StoredFileTests : IDisposable
{
    readonly TestHost host = new();
    readonly string folder;

    public StoredFileTests() => folder = Directory.CreateDirectory(Path.Combine(host.DataFolder, "stored")).FullName;

    public void Dispose() => host.Dispose();

    string Place(string name) => Path.Combine(folder, name);

    /// <summary>
    /// The list [2] is stored as 91 02 and the empty list as 90. In the last row both complete
    /// pairs shrink to 90, and the single 91 at the end, a match that never finishes, must still be
    /// written out.
    /// </summary>
    [Theory]
    [InlineData("00910203", "009003")]
    [InlineData("919102", "919102")] // the second 91 breaks the match and begins no other
    [InlineData("9102910291", "909091")]
    public void Values_are_replaced_in_the_files_of_one_folder(string before, string after)
    {
        // The third file lies one folder deeper and must stay as it was. The count at the end
        // shows that patching leaves no temporary files behind.
        string inner = Directory.CreateDirectory(Place("inner")).FullName;
        foreach (string file in (string[])[Place("a"), Place("b"), Path.Combine(inner, "c")])
            File.WriteAllBytes(file, Bytes(before));
        new MessagePackFilePatcher().Replace<List<int>>(new DirectoryInfo(folder), [2], []);
        Assert.Equal(Bytes(after), File.ReadAllBytes(Place("a")));
        Assert.Equal(Bytes(after), File.ReadAllBytes(Place("b")));
        Assert.Equal(Bytes(before), File.ReadAllBytes(Path.Combine(inner, "c")));
        Assert.Equal(2, Directory.GetFiles(folder).Length);
    }

    [Fact]
    public void What_was_written_is_read_in_a_later_frame()
    {
        // Neither "new" nor "folder" exists yet, so the write has to create them. The second round
        // uses the same two operations again and overwrites the file.
        string file = Path.Combine(folder, "new", "folder", "dish");
        var write = new ObjectFileWriteOperation<SerializableType>(new MessagePackSerializer());
        var read = new ObjectFileReadOperation<SerializableType>(new MessagePackSerializer());
        int completed = 0;
        write.Completed += _ => completed++;
        read.Completed += _ => completed++;
        for (int round = 0; round < 2; round++)
        {
            completed = 0;
            write.Execute(file, new SerializableType { TypeName = "cake" + round });
            // Frames only pass when the test asks for them, so this holds however fast the disk
            // is: the callback waits for a frame even if the work is finished.
            Assert.Equal(0, completed);
            RunUntil(() => completed == 1);
            read.Execute(file);
            RunUntil(() => completed == 2);
            Assert.Equal("cake" + round, read.Result!.TypeName);
        }
        Assert.Equal(["dish"], Directory.GetFiles(Path.GetDirectoryName(file)!).Select(f => Path.GetFileName(f)));
    }

    [Fact]
    public void An_earlier_write_that_takes_longer_does_not_replace_a_later_one()
    {
        // The order of creation decides and not the order of completion. The early file finishes
        // last and has to give way, so the content stays 2.
        using var early = new ReplacingFile(Place("dish"));
        using var late = new ReplacingFile(Place("dish"));
        early.Stream.WriteByte(1);
        late.Stream.WriteByte(2);
        late.Complete();
        early.Complete();
        Assert.Equal([2], File.ReadAllBytes(Place("dish")));
    }

    [Fact]
    public void A_missing_file_completes_at_once()
    {
        var operation = new ObjectFileReadOperation<int>(new MessagePackSerializer());
        int calls = 0;
        void Count(IObjectFileReadOperation<int> _) => calls++;
        // The same handler is added twice and runs twice. Removing it once leaves one, so the next
        // call brings the count from 2 to 3. No frame is needed, since a missing file completes
        // within Execute.
        operation.Completed += Count;
        operation.Completed += Count;
        operation.Execute(Place("missing"));
        Assert.Equal(2, calls);
        operation.Completed -= Count;
        operation.Execute(Place("missing"));
        Assert.Equal(3, calls);
        Assert.Throws<ArgumentNullException>("path", () => operation.Execute(null!));
    }

    [Fact]
    public void Failures_are_logged_and_leave_the_old_file()
    {
        File.WriteAllText(Place("old"), "old");
        host.Expect("");
        var write = new ObjectFileWriteOperation<Stream>(new MessagePackSerializer()); // nothing can format this
        var read = new ObjectFileReadOperation<SerializableType>(new MessagePackSerializer());
        write.Completed += _ => Assert.Fail("A failed write has completed.");
        read.Completed += _ => Assert.Fail("A failed read has completed.");

        write.Execute(Place("old"), Stream.Null);
        RunUntil(() => host.Errors.Count == 1);
        // A folder cannot be created below an ordinary file. This error is logged before Execute
        // returns, whereas the formatting error above and the reading error below need frames to
        // arrive.
        write.Execute(Path.Combine(Place("old"), "below a file"), Stream.Null);
        Assert.Equal(2, host.Errors.Count);
        // The text "old" starts with a byte that MessagePack reads as a small number, not as the
        // map that a SerializableType is stored as, so reading fails.
        read.Execute(Place("old"));
        RunUntil(() => host.Errors.Count == 3);
        Assert.Equal("old", File.ReadAllText(Place("old")));
        Assert.Single(Directory.GetFiles(folder));
    }

    [Fact]
    public void Whoever_cancels_hears_no_more_of_it()
    {
        var serializer = new MessagePackSerializer();
        File.WriteAllBytes(Place("old"), serializer.ToBytes(1));
        var write = new ObjectFileWriteOperation<int>(serializer);
        var read = new ObjectFileReadOperation<int>(serializer);
        bool isTold = false;
        write.Completed += _ => isTold = true;
        read.Completed += _ => isTold = true;
        using var cancelling = new CancellationTokenSource();
        write.Execute(Place("new"), 2, cancelling.Token);
        read.Execute(Place("old"), cancelling.Token);
        // The order matters: the pause gives the background work time to finish, and cancelling
        // comes before the first frame. That leaves only the delivery to be stopped. The result
        // stays 0 although the file holds 1.
        Thread.Sleep(50); // the disk is done, but the next frame has not come
        cancelling.Cancel();
        for (int i = 0; i < 20; i++)
        {
            Thread.Sleep(1);
            host.Frame();
        }
        Assert.Equal((false, 0, 0), (isTold, read.Result, host.Errors.Count));
    }

    /// <summary>
    /// Gives up after 10,000 rounds of at least a millisecond each. The condition is asked once
    /// more at the end, so it must not have side effects.
    /// </summary>
    void RunUntil(Func<bool> done)
    {
        for (int i = 0; i < 10_000 && !done(); i++)
        {
            Thread.Sleep(1);
            host.Frame();
        }
        Assert.True(done());
    }

    static byte[] Bytes(string hex) => Convert.FromHexString(hex);
}
