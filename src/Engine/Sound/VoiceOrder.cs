using NVorbis;

namespace Corvel.Engine;

/// <summary>What a voice plays, as the main thread last said. Written whole, read by the mixer's thread.</summary>
sealed class VoiceOrder
{
    public volatile short[]? Samples; // none yet: another thread still decodes them
    public Stream? Long;
    public long Start; // in frames of the mix
    public double Position; // where it begins, in frames of the clip
    public bool Loop;

    /// <summary>A long sound that another thread decodes ahead.</summary>
    public sealed class Stream(string file, bool loop)
    {
        public volatile bool Loop = loop;
        const int Ahead = Mixer.Rate * 2; // frames
        readonly short[] ring = new short[Ahead * 2];
        long written;
        long read;
        volatile bool ended;
        volatile bool stop;
        readonly AutoResetEvent wanted = new(true);
        Thread? thread;
        public int Skip; // frames before the first

        public void Begin()
        {
            thread = new Thread(Decode) { IsBackground = true, Name = "Music" };
            thread.Start();
        }

        void Decode()
        {
            try
            {
                var piece = new float[8192];
                Resampler? resampler = null; // goes on from pass to pass, so that the loop closes
                do
                {
                    using var reader = new VorbisReader(file); // a new one for each pass: seeking in it is not exact
                    resampler ??= new Resampler(reader.Channels, reader.SampleRate);
                    SkipPages(reader);
                    int n;
                    while (!stop && (n = reader.ReadSamples(piece, 0, piece.Length / reader.Channels * reader.Channels)) > 0)
                    {
                        var mix = resampler.Next(piece, n);
                        for (int i = 0; i < mix.Length && !stop; )
                        {
                            if (Skip > 0)
                            {
                                int skip = Math.Min(Skip, (mix.Length - i) / 2);
                                Skip -= skip;
                                i += skip * 2;
                                continue;
                            }
                            int room = (int)(ring.Length - (written - Volatile.Read(ref read)));
                            if (room <= 0)
                            {
                                wanted.WaitOne(100);
                                continue;
                            }
                            int take = Math.Min(room, mix.Length - i);
                            int at = (int)(written % ring.Length);
                            take = Math.Min(take, ring.Length - at);
                            mix.Slice(i, take).CopyTo(ring.AsSpan(at));
                            i += take;
                            Volatile.Write(ref written, written + take);
                        }
                    }
                } while (Loop && !stop);
            }
            catch (Exception e)
            {
                MainThread.Post(() => Log.Error($"The music '{file}' cannot be decoded: {e.Message}"));
            }
            ended = true;
        }

        /// <summary>Not all the way: near the ends of a file the reader finds no place.</summary>
        void SkipPages(VorbisReader reader)
        {
            const int Near = 5; // seconds
            int second = (int)Math.Min(Skip / Mixer.Rate, reader.TotalTime.TotalSeconds) - Near;
            if (second < Near)
                return;
            reader.SeekTo((long)second * reader.SampleRate);
            Skip -= second * Mixer.Rate;
        }

        /// <summary>False at the end; silence while the decoder is behind.</summary>
        public bool Next(out float left, out float right)
        {
            left = 0;
            right = 0;
            if (Volatile.Read(ref written) - read < 2)
                return !ended;
            int at = (int)(read % ring.Length);
            left = ring[at] / 32768f;
            right = ring[at + 1] / 32768f;
            Volatile.Write(ref read, read + 2);
            if (read % (ring.Length / 4) == 0)
                wanted.Set();
            return true;
        }

        public void Close()
        {
            stop = true;
            wanted.Set();
        }
    }
}
