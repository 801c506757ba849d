// The published client of the channel protocol, against the practice server: node pusher_js_test.js PRACTICE_SERVER
const assert = require('node:assert/strict');
const {spawn} = require('node:child_process');
const {once} = require('node:events');
const fs = require('node:fs');
const os = require('node:os');
const path = require('node:path');
const Pusher = require('pusher-js');

const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'pusher-js-'));
let server, port = '0';

async function startServer() {
    server = spawn(process.argv[2], ['--port', port, '--data', path.join(folder, 'data.db')],
                   {stdio: ['ignore', 'pipe', 'inherit']});
    port = String(await once(server.stdout, 'data')).match(/port (\d+)/)[1];
}

// As text, since cell ids do not fit JavaScript's numbers.
async function post(operation, body, token) {
    const headers = {Authorization: `Bearer ${token}`, Connection: 'close'};
    const answer = await fetch(`http://127.0.0.1:${port}/v1/${operation}`,
                               {method: 'POST', headers, body: JSON.stringify(body)});
    const text = await answer.text();
    assert.equal(JSON.parse(text).status.code, 0, text);
    return text;
}

const logIn = async (deviceKey) => JSON.parse(await post('QuorbitAccountService/DeviceLogin', {deviceKey}));
const next = (source, event) => new Promise((resolve) => source.bind(event, resolve));
const subscribed = (channel) => next(channel, 'pusher:subscription_succeeded');
const messageOfType = (channel, type) => new Promise(
    (resolve) => channel.bind('message', (message) => message.messageType === type && resolve(JSON.parse(message.data))));

async function test() {
    await startServer();
    const ann = await logIn('ann'), bob = await logIn('bob');
    const tower = {googlePlaceId: 'tower', length: 20, width: 15, height: 20, location: {lat: 50, lng: 10}};
    const cell = (await post('PlaceService/ExplorePlace', tower, bob.jwt)).match(/"regionCellId":(\d+)/)[1];

    const pusher = new Pusher('practice', {
        cluster: 'mt1', wsHost: '127.0.0.1', wsPort: Number(port), forceTLS: false, enabledTransports: ['ws'],
        channelAuthorization: {endpoint: `http://127.0.0.1:${port}/v1/PusherService/PusherAuth`,
                               headers: {Authorization: `Bearer ${ann.jwt}`}},
    });
    const region = pusher.subscribe(`region-${cell}`), own = pusher.subscribe(`private-${ann.productUserIds[0]}`);
    const refused = next(pusher.subscribe(`private-${bob.productUserIds[0]}`), 'pusher:subscription_error');
    await Promise.all([subscribed(region), subscribed(own)]);
    assert.equal((await refused).status, 403);

    const pong = new Promise((resolve) => pusher.connection.bind(
        'message', (message) => message.event === 'pusher:pong' && resolve()));
    pusher.send_event('pusher:ping', {});
    await pong;

    const sale = messageOfType(region, 700);
    await post('DivisionService/BuyPlaceById', {googlePlaceId: 'tower', floor: 2, roomNumber: 1}, bob.jwt);
    assert.equal((await sale).place.soldRooms[0].floor, 2);

    // It comes back by itself to a server that was killed, with its private channel.
    const back = subscribed(own);
    server.kill('SIGKILL');
    await once(server, 'exit');
    await startServer();
    await back;
    const account = {email: 'ann@example.org', md5Password: 'digest'}, tablet = await logIn('tablet');
    await post('QuorbitAccountService/CreateQuorIdAndBindEmail', account, ann.jwt);
    await post('QuorbitAccountService/QuorIdEmailLogin', {...account, deviceKey: 'tablet'}, tablet.jwt);
    const otherLogin = messageOfType(own, 1200);
    await logIn('tablet');
    assert.equal((await otherLogin).oldSessionId, ann.sessionId);
}

process.on('exit', () => {
    server?.kill('SIGKILL');
    fs.rmSync(folder, {recursive: true, force: true});
});
setTimeout(() => assert.fail('waited in vain'), 120_000);
test().then(() => process.exit(0));
